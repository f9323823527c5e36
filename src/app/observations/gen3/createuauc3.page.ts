import { Component } from '@angular/core';

@Component({ selector: 'app-createuauc3', template: '' })
export class Createuauc3Page {}
