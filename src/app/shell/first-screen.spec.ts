import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import {
  AutomaticMoves,
  adminScreens,
  adminScreensAfterSignIn,
  firstScreen,
  userScreens,
  userTabScreens,
} from './first-screen';

describe('the first screen', () => {
  it.each([
    ['users', userScreens, ['issue_selected', 'observation3_selected'], '/users/tabs/home'],
    ['users', userScreens, ['checklist_selected', 'sd_selected'], '/users/tabs/inspections'],
    ['users', userScreens, ['accident_selected'], '/users/tabs/profile'],
    ["the users' tab bar", userTabScreens, ['checklist_selected', 'sd_selected'], '/users/tabs/self-d-home'],
    ["the users' tab bar", userTabScreens, ['accident_selected', 'eptw_permit_selected'], '/users/tabs/air'],
    ["the users' tab bar", userTabScreens, ['eptw_permit_selected', 'ir_selected'], '/users/tabs/eptw'],
    ["the users' tab bar", userTabScreens, ['ir_selected'], '/users/tabs/profile'],
    ['administrators', adminScreens, ['ir_selected'], '/admin/tabs/action'],
    ['administrators', adminScreens, [], '/admin/tabs/profile'],
    ['administrators signing in', adminScreensAfterSignIn, ['ir_selected'], '/admin/tabs/profile'],
    ['administrators signing in', adminScreensAfterSignIn, ['sd_selected'], '/admin/tabs/action'],
  ])('of %s with %3$o is %4$s', (_, screens, features, url) => {
    const flags = Object.fromEntries(features.map((feature) => [feature, 1]));
    expect(firstScreen(screens, flags).url).toBe(url);
  });

  it('takes the text "1" for on, anything else for off', () => {
    const flags = { issue_selected: '0', observation2_selected: null, observation3_selected: '1' };
    expect(firstScreen(userScreens, flags).url).toBe('/users/tabs/uauc3');
  });

  it('brings users to the oldest generation of observations, administrators to the newest', () => {
    const flags = { issue_selected: 1, observation2_selected: 1 };
    expect(firstScreen(userTabScreens, flags).generation).toBe('1');
    expect(firstScreen(adminScreens, flags).generation).toBe('2');
  });
});

describe('an automatic move', () => {
  @Component({ template: '' })
  class Page {}

  let moves: AutomaticMoves;
  let router: Router;

  beforeEach(() => {
    const pages = ['landing', 'home', 'profile'].map((path) => ({ path, component: Page }));
    TestBed.configureTestingModule({ providers: [provideRouter(pages)] });
    moves = TestBed.inject(AutomaticMoves);
    router = TestBed.inject(Router);
  });

  it('follows the one before it, also while that is still under way', async () => {
    void moves.moveOn('/landing');
    await moves.moveOn('/home');
    expect(router.url).toBe('/home');
  });

  it('leaves alone whom the tab bar has brought to their first screen', async () => {
    await moves.open('/landing');
    await moves.moveOn('/home', { toStay: true });
    await moves.moveOn('/landing');
    expect(router.url).toBe('/home');
  });

  it('leaves alone whoever has gone on, even if they came back', async () => {
    await moves.moveOn('/home');
    await router.navigateByUrl('/profile');
    await moves.moveOn('/landing');
    expect(router.url).toBe('/profile');
    await router.navigateByUrl('/home');
    await moves.moveOn('/landing');
    expect(router.url).toBe('/home');
  });

  it('leaves alone whoever is just going on', async () => {
    await moves.moveOn('/home');
    const tapped = router.navigateByUrl('/profile');
    await moves.moveOn('/landing');
    await tapped;
    expect(router.url).toBe('/profile');
  });
});
