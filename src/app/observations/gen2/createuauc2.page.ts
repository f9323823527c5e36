import { Component } from '@angular/core';

@Component({ selector: 'app-createuauc', template: '' })
export class Createuauc2Page {}
