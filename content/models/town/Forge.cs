/*
 * Draws the smithy from a width w and height h that depend on the level and a fixed depth d, so
 * that walls, posts, roof and sign move with them. Back and left are walled, while the front
 * stands on posts. The furnace, its fire and its chimney are placed from fx, which counts from the
 * left wall. Above level 1 the walls turn to brick, and a second chimney and a rack of weapons are
 * added.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The smithy: an open furnace under a red roof.</summary>
public static class Forge
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        bool big = level > 1;
        float w = big ? 4.6f : 3.6f, h = big ? 2.3f : 1.7f, d = 3.0f;
        var brick = big ? Paint.Brick : Paint.Stone;
        m.Box(0, 0, 0, w + 0.5f, 0.18f, d + 1.1f, Paint.StoneDark, 0.05f);
        m.Box(0, 0.1f, -d / 2 + 0.2f, w, h, 0.4f, brick, 0.04f);
        m.Box(-w / 2 + 0.2f, 0.1f, -0.1f, 0.4f, h, d - 0.4f, brick, 0.04f);
        // The outer posts follow w, while the middle one stays at 0.55, to the right of the
        // furnace at both widths.
        foreach (float x in new[] { -w / 2 + 0.2f, 0.55f, w / 2 - 0.15f })
            m.Box(x, 0.1f, d / 2 - 0.1f, 0.24f, h + 0.05f, 0.24f, Paint.Timber, 0.04f);
        m.Box(0, h - 0.05f, d / 2 - 0.1f, w, 0.22f, 0.26f, Paint.Timber, 0.03f);
        m.Gable(0, h + 0.1f, 0, w, d, big ? 1.9f : 1.5f, big ? Paint.Red.Mix(Paint.Timber, 0.15f) : Paint.Red.Mix(Paint.Timber, 0.5f), 0.4f, 6, Paint.Timber);
        // furnace: the brightest thing in the town
        float fx = -w / 2 + 1.15f;
        // With fx counted from the left wall, the furnace stands at -0.65 for a width of 3.6 and
        // at -1.15 for 4.6.
        m.Box(fx, 0.1f, 0.1f, 1.5f, 1.35f, 1.5f, brick.Shade(0.8f), 0.08f, 0.85f);
        // Fire, embers and tongues lie at z 0.80, 0.84 and 0.92, each further forward, so that
        // none is hidden by the one before.
        m.Box(fx, 0.38f, 0.80f, 0.85f, 0.66f, 0.14f, Paint.Fire);
        m.Box(fx, 0.36f, 0.84f, 0.6f, 0.36f, 0.14f, Paint.Ember);
        m.Box(fx, 1.02f, 0.86f, 1.1f, 0.2f, 0.2f, brick, 0.04f);
        for (int i = 0; i < 5; i++)
            m.Prism(fx - 0.3f + i * 0.15f, 0.42f, 0.92f, 4, 0.09f, 0.25f + 0.16f * (i % 2), i % 2 == 0 ? Paint.Fire : Paint.Ember, 0);
        house.Shine(fx, 0.9f, 1.3f, big ? 4.6f : 3.6f, Paint.Fire);
        house.Chimney(fx - 0.2f, -0.5f, big ? 5.6f : 4.2f, 0.75f, brick.Shade(0.85f), true);
        if (big)
        {
            house.Chimney(w / 2 - 0.5f, -0.7f, 4.9f, 0.55f, brick.Shade(0.85f));
            // Uses the x and z of the furnace chimney, so the two must move together.
            m.Prism(fx - 0.2f, 5.1f, -0.5f, 4, 0.62f, 0.14f, Paint.Gold);
        }
        // The anvil is stacked in its own turned coordinates. Its pieces overlap a little: the
        // waist ends at 0.58, the top starts at 0.56.
        using (m.At(0.95f, 0.15f, 1.0f, 15))
        {
            m.Prism(0, 0, 0, 8, 0.32f, 0.42f, Paint.Timber);
            m.Box(0, 0.42f, 0, 0.3f, 0.16f, 0.26f, Paint.Iron, 0.03f);
            m.Box(0.05f, 0.56f, 0, 0.8f, 0.2f, 0.32f, Paint.Iron.Shade(1.25f), 0.05f);
            m.Box(-0.1f, 0.76f, 0, 0.4f, 0.05f, 0.08f, Paint.Fire);
        }
        house.Sign(w / 2 - 0.1f, h + 0.3f, d / 2 + 0.1f, () => Weapons.Hammer(m, Paint.Steel, Paint.Gold), big ? 1.3f : 0.95f);
        house.Barrel(w / 2 + 0.15f, 1.75f);
        house.Crate(-w / 2 - 0.25f, 1.7f, 0.5f, 15);
        if (big)
            using (m.At(w / 2 + 0.35f, 0.1f, 0.1f, 90))
            {
                m.Box(0, 0, 0, 1.5f, 0.12f, 0.4f, Paint.Timber);
                // Puts weapons at -0.55, -0.19, 0.17 and 0.53 along the rack, swords and axes in
                // turn.
                for (int i = 0; i < 4; i++)
                    using (m.At(-0.55f + i * 0.36f, 0.5f, 0, 0, 0.95f, -8))
                    {
                        if (i % 2 == 0)
                            Weapons.Sword(m, Paint.Steel, Paint.Gold);
                        else
                            Weapons.Axe(m, Paint.Steel, Paint.Gold);
                    }
            }
    }
}
