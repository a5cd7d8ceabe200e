/*
 * Draws the school as a gabled house, to which the level adds a wing, a small spire and a domed
 * tower with a telescope. The peak returned by GabledHouse places the sign and the spire, and the
 * tower's top places the dome, the telescope and the golden band. Slate and Emblem work in their
 * own transforms and leave the house's coordinates as they were.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The school, with slate roofs and a book on its sign, and later with an observatory.</summary>
public static class School
{
    static readonly Paint Roof = Paint.Night.Mix(Paint.Steel, 0.22f);

    public static void Emblem(MeshKit m) =>
        m.Mirror(() =>
        {
            // The turn is opened inside the mirrored action, so it is mirrored as well and the two
            // halves of the book open symmetrically.
            using var _ = m.Transform(0, -0.3f, 0, -14);
            m.Box(0.22f, -0.03f, 0, 0.46f, 0.64f, 0.05f, Paint.Blue);
            m.Box(0.2f, 0.02f, 0.04f, 0.38f, 0.56f, 0.06f, Paint.White);
            for (int i = 0; i < 3; i++)
                m.Box(0.2f, 0.15f + i * 0.13f, 0.07f, 0.26f, 0.04f, 0.02f, Paint.Night);
        });

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.6f, 4.8f, level < 3 ? Paint.Path : Paint.Cobble);
        float peak = house.GabledHouse(0, -0.2f, 2.7f, 2.8f, Roof, level < 3 ? [Timbered] : [Brick, Timbered], 0);
        house.Sign(0, peak - 0.8f, 1.6f, 1.05f, Emblem);
        Slate(house, -2.2f, 1.6f);
        if (level >= 2)
        {
            // The arms are tested in order, so "< 5" means levels 3 and 4 here.
            WallMaterial[] storeys = level switch
            {
                2 => [Timbered],
                < 5 => [Brick],
                _ => [Brick, Timbered],
            };
            house.Wing(-2.3f, -0.5f, 1.9f, 2.1f, Roof, storeys);
        }
        // The tree gives way at level 4, when the tower takes nearly the same spot at x 2.4.
        if (level is 2 or 3)
            m.Tree(2.5f, -0.2f, 1, Paint.Autumn);
        if (level >= 3)
            m.Spire(0, peak - 0.2f, -0.8f, 6, 0.45f, 1.5f, Paint.Teal, 3);
        if (level < 4)
            return;
        float radius = level == 4 ? 1 : 1.2f;
        float top = house.Tower(2.4f, -0.4f, radius * 0.85f, level == 4 ? 4 : 5.3f, Paint.StoneWarm);
        m.Dome(2.4f, top, -0.4f, radius, level == 4 ? Paint.Teal : Roof);
        // The far end lies well outside the dome, at 1.2 radii sideways and 1.5 upwards, so the
        // telescope sticks out at both tower sizes.
        m.Rod(
            new(2.4f, top + 0.5f, -0.3f),
            new(2.4f + radius * 1.2f, top + radius * 1.5f, 0.4f),
            0.16f,
            radius * 0.26f,
            Paint.Gold,
            8
        );
        if (level < 5)
            return;
        // This height is written by hand for the two-storey wing of level 5, so it must change
        // with that wing.
        m.Crest(-2.3f, 4.65f, -0.5f, 1.9f);
        m.Prism(2.4f, top - 0.05f, -0.4f, 10, radius + 0.08f, 0.18f, Paint.Gold);
        m.Prism(2.2f, 0, 1.7f, 6, 0.3f, 0.6f, Paint.StoneWarm, 0.6f);
        m.Ball(2.2f, 1.1f, 1.7f, 0.75f, Paint.Water, 8);
        m.Torus(2.2f, 1.1f, 1.7f, 0.52f, 0.05f, Paint.Gold);
    }

    static void Slate(HouseKit house, float x, float z)
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z, 12, 1, -14);
        m.Mirror(() => m.Box(0.5f, 0, 0, 0.09f, 1.3f, 0.09f, Paint.Timber));
        m.Box(0, 0.5f, 0.03f, 1.05f, 0.72f, 0.06f, Paint.Pine.Shade(0.55f));
        // Each line is 0.2 shorter and its centre moves 0.1 to the left, so all three start at x
        // -0.375, like writing.
        for (int i = 0; i < 3; i++)
            house.Panel(-0.1f * i, 1.02f - i * 0.18f, 0.07f, 0.75f - i * 0.2f, 0.05f, Paint.White);
    }
}
