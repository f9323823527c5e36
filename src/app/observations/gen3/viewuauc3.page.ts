import { Component } from '@angular/core';

@Component({ selector: 'app-viewuauc3', template: '' })
export class Viewuauc3Page {}
