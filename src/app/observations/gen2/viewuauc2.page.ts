import { Component } from '@angular/core';

@Component({ selector: 'app-viewuauc', template: '' })
export class Viewuauc2Page {}
