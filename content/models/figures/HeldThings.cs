/*
 * Maps the name of a weapon, shield, tool or jewel to a delegate that draws it with the kit m in
 * the colours of the look k. An entry runs only when it is invoked, and either passes the colours
 * on to Weapons or Goods or builds the object from simple solids. Frames opened with using place,
 * scale and turn what is drawn inside them, and close in reverse order. Turned and OnTheArm open
 * such a frame, set the view for the icon and then run the drawing they were given.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>Weapons, shields and tools as they lie in the hand, and jewellery.</summary>
static class HeldThings
{
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["sword"] = (m, k) => Weapons.Sword(m, k.Metal, k.Trim),
        ["greatsword"] = (m, k) => Weapons.Greatsword(m, k.Metal, k.Trim),
        ["axe"] = (m, k) => Turned(m, () => Weapons.Axe(m, k.Metal, k.Trim)),
        ["axe.twin"] = (m, k) => Turned(m, () => Weapons.Axe(m, k.Metal, k.Trim, twin: true)),
        ["mace"] = (m, k) => Turned(m, () => Weapons.Hammer(m, k.Metal, k.Trim)),
        ["mace.club"] = (m, k) =>
        {
            m.Lathe(0, -0.1f, 0, 7, Paint.Timber, [(0.04f, 0), (0.05f, 0.3f), (0.13f, 0.62f), (0.11f, 0.78f), (0, 0.84f)]);
            // Five thorns at 0, 72, 144, 216 and 288 degrees close the circle, so another count
            // needs a step of 360 / count. Each starts 0.1 from the axis, within the club's widest
            // radius of 0.13, which hides its foot in the wood.
            for (int i = 0; i < 5; i++)
                using (m.At(0, 0.55f, 0, i * 72))
                    m.Rod(new(0.1f, 0, 0), new(0.2f, 0.03f, 0), 0.035f, 0.003f, Paint.Bone, 4);
        },
        ["spear"] = (m, k) =>
        {
            m.Rod(new(0, -0.5f, 0), new(0, 0.85f, 0), 0.035f, 0.035f, Paint.Timber);
            m.Prism(0, 0.76f, 0, 6, 0.06f, 0.1f, k.Main);
            // The blade starts at 0.85, where the shaft ends, so the two numbers must change
            // together.
            Weapons.Blade(m, k.Metal, 0.34f, (0.04f, 0.85f), (0.11f, 0.98f), (0, 1.3f));
        },
        ["spear.fork"] = (m, k) =>
        {
            m.Rod(new(0, -0.4f, 0), new(0, 0.5f, 0), 0.03f, 0.03f, Paint.Ink);
            // The values -1, 0 and 1 give tines at x -0.13, 0 and 0.13. Each upright starts at
            // 0.55, just below the end of its foot at 0.56, so that the two rods overlap.
            for (int i = -1; i < 2; i++)
            {
                m.Rod(new(0, 0.48f, 0), new(i * 0.13f, 0.56f, 0), 0.03f, 0.03f, Paint.Iron, 4);
                m.Rod(new(i * 0.13f, 0.55f, 0), new(i * 0.13f, 0.82f, 0), 0.035f, 0.004f, Paint.Ember, 4);
            }
        },
        ["knife"] = (m, k) => Weapons.Dagger(m, k.Metal, k.Main),
        ["offhand.knife"] = (m, k) =>
        {
            using (m.At(-0.1f, -0.09f, 0, 0, 1, 90))
                Weapons.Dagger(m, k.Metal, k.Main);
        },
        ["bow"] = (m, k) =>
        {
            using (m.At(-0.1f, -0.09f, 0.06f, 68, 1.2f, 50))
            {
                m.ShowAsIcon(yaw: 90, roll: -45);
                Weapons.Bow(m, k.Main, k.Trim);
            }
        },
        ["crossbow"] = (m, k) =>
        {
            m.Box(0, -0.15f, 0, 0.09f, 0.75f, 0.11f, k.Main, 0.02f);
            using (m.At(0, 0.44f, 0, 90, 0.65f, -90))
                Weapons.Bow(m, k.Metal, k.Trim);
        },
        ["staff.crystal"] = (m, k) => Weapons.CrystalStaff(m, k.Main, k.Trim),
        ["staff.sun"] = (m, k) => Weapons.SunStaff(m, k.Trim),
        ["shield.round"] = (m, k) => OnTheArm(m, () =>
        {
            using (m.At(0, 0, 0, 0, 1, 90))
                m.Lathe(0, 0, 0, 10, k.Metal, [(0.36f, -0.02f), (0.38f, 0.03f), (0.33f, 0.06f)]);
            // The emblem's 0.66 is twice the radius 0.33 of the coloured disc; a wider disc needs
            // a larger emblem.
            using (m.Emblem(0, 0, 0.66f, 0.66f))
            using (m.At(0, 0, 0, 0, 1, 90))
                m.Lathe(0, 0.05f, 0, 10, k.Main, [(0.33f, 0), (0, 0.06f)]);
            m.Pebble(0, 0, 0.11f, 0.16f, 0.16f, 0.12f, k.Trim, 2, 8, 4);
        }),
        ["shield.kite"] = (m, k) => OnTheArm(m, () =>
        {
            Vector2[] outline = [new(0, -0.5f), new(0.26f, -0.12f), new(0.31f, 0.26f), new(0, 0.36f), new(-0.31f, 0.26f), new(-0.26f, -0.12f)];
            m.Plate(outline, 0.07f, k.Metal, 0.02f, null, new(0, 0));
            // At a scale of 0.82 the outline of 0.62 by 0.86 shrinks to about 0.51 by 0.71, which
            // fits the emblem's 0.54 by 0.72 and leaves a metal rim around the field.
            using (m.Emblem(0, -0.05f, 0.54f, 0.72f))
            using (m.At(0, 0.01f, 0.02f, 0, 0.82f))
                m.Plate(outline, 0.08f, k.Main, 0.06f, null, new(0, 0.04f));
        }),
        ["tool.hammer"] = (m, k) => Turned(m, () => Weapons.Hammer(m, k.Metal, k.Trim)),
        ["tool.axe"] = (m, k) => Turned(m, () => Weapons.Axe(m, k.Metal, k.Trim)),
        ["tool.flask"] = (m, k) => Goods.Potion(m, k.Main),
        ["ring"] = (m, k) => Goods.Ring(m, k.Metal, k.Main),
        ["amulet"] = (m, k) =>
        {
            foreach (int s in new[] { -1, 1 })
                m.Rod(new(s * 0.13f, 0.39f, 0.14f), new(0, 0.25f, 0.235f), 0.014f, 0.014f, k.Metal, 4);
            m.Pebble(0, 0.2f, 0.24f, 0.13f, 0.15f, 0.05f, k.Metal, 2, 6, 4);
            // As deep as the setting but 0.02 further forward, so the gem is not buried in the
            // metal.
            m.Pebble(0, 0.2f, 0.26f, 0.08f, 0.1f, 0.05f, k.Main.Glow(0.4f), 2, 6, 4);
        },
    };

    /// <summary>With its edge to the front.</summary>
    static void Turned(FigureKit m, Action draw)
    {
        using var _ = m.At(0, 0, 0, 90);
        m.ShowAsIcon(yaw: 20, roll: -45);
        draw();
    }

    /// <summary>A shield, drawn with its face along +z.</summary>
    static void OnTheArm(FigureKit m, Action draw)
    {
        using var _ = m.At(0, 0, 0.04f, 62);
        m.ShowAsIcon(yaw: 15);
        draw();
    }
}
