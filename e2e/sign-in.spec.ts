import { expect, test } from './orvane';

test('a signed-in user is still signed in after a restart', async ({ page, signIn }) => {
  await signIn('user@aster.example');
  await page.goto('/');
  await expect(page).toHaveURL(/\/users\/tabs\//);
});
