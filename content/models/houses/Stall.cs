/*
 * Draws one stall around the local origin, so the caller chooses its place and turn with a
 * transform.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>A market stall with a striped awning, and fruit in two colours.</summary>
public static class Stall
{
    public static void Draw(HouseKit house, Paint stripe, Paint fruit, Paint otherFruit)
    {
        var m = house.Kit;
        m.Mirror(() =>
        {
            m.Box(0.85f, 0, 0.4f, 0.1f, 1.7f, 0.1f, Paint.Timber);
            m.Box(0.85f, 0, -0.4f, 0.1f, 1.95f, 0.1f, Paint.Timber);
        });
        m.Box(0, 0, 0.45f, 1.7f, 0.6f, 0.7f, Paint.Plank);
        house.Awning(0, 2, -0.5f, 2.1f, stripe, 1.05f);
        // The fruits are 0.31 apart and 0.32 across, so they touch. Even places take the first
        // colour, which gives three against two.
        for (int i = 0; i < 5; i++)
            m.Ball(-0.62f + i * 0.31f, 0.72f, 0.55f, 0.32f, i % 2 == 0 ? fruit : otherFruit, 5);
        house.Crate(1.2f, 0.5f, 0.45f, 12);
    }
}
