/*
 * Draws the workshop from a gabled house whose storeys depend on the level, then adds a wing, a
 * chimney and towers. Draw passes the heights returned by the building calls on to the sign, the
 * chimney, the spool, the crest and the flag, so those calls must come first. WashingLine also
 * changes the kit's Motion value, which is shared by whatever is drawn afterwards, and sets it to
 * 0 before it returns.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The workshop for bows and leather, with teal roofs, a washing line and a target.</summary>
public static class WorkshopHouse
{
    public static void Emblem(MeshKit m)
    {
        using var _ = m.Transform(0, 0, 0.05f, roll: 35);
        m.Tube(
            Paint.Timber,
            5,
            [
                (-0.12f, -0.5f, 0, 0.03f),
                (0.1f, -0.3f, 0, 0.06f),
                (0.18f, 0, 0, 0.08f),
                (0.1f, 0.3f, 0, 0.06f),
                (-0.12f, 0.5f, 0, 0.03f),
            ]
        );
        // The string ends at the same two points as the bow's limbs, so change them together. The
        // arrow lies in front, at z 0.06.
        m.Rod(new(-0.12f, -0.5f, 0), new(-0.12f, 0.5f, 0), 0.02f, 0.02f, Paint.Ink, 4);
        m.Rod(new(-0.42f, 0, 0.06f), new(0.35f, 0, 0.06f), 0.035f, 0.035f, Paint.Red, 4);
        m.Rod(new(0.3f, 0, 0.06f), new(0.54f, 0, 0.06f), 0.11f, 0, Paint.Iron, 4);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        var roof = Paint.Teal;
        house.Yard(6.6f, 4.8f, Paint.Path);
        WallMaterial[] storeys = level switch
        {
            1 => [Boards],
            2 => [Timbered],
            3 => [Timbered, Timbered],
            _ => [Masonry, Timbered],
        };
        float peak = house.GabledHouse(-1.2f, -0.4f, 2.8f, 2.8f, roof, storeys, -0.6f);
        house.Awning(-0.5f, 1.85f, 1.05f, 1.3f, Paint.Blossom, 0.6f);
        house.Sign(-1.2f, peak - 0.75f, 1.4f, level == 1 ? 1 : 1.15f, Emblem);
        Target(house, -3, 1.4f);
        WashingLine(m, level == 1 ? 0.7f : 1.1f, level == 1 ? 0.4f : 1.7f);
        if (level == 1)
            return;
        // Below level 5 the wing has a single storey of the house's first material: Timbered at
        // levels 2 and 3, Masonry at level 4.
        float ridge = house.Wing(1.5f, -0.7f, 2.6f, 2.2f, roof, level < 5 ? [storeys[0]] : storeys);
        house.Chimney(0.9f, -1.3f, peak + 0.1f, 0.42f, null, true);
        if (level == 3)
            house.Dormer(1.7f, 2.1f, 0.1f, roof);
        if (level < 4)
            return;
        float top = house.Tower(3, -0.3f, 0.7f, level == 4 ? 3.6f : 4.6f, Paint.StoneWarm);
        using (m.Transform(3, top, -0.3f, 0, 2.1f))
            Spool(m, level == 4 ? Paint.Plank : Paint.Gold);
        if (level < 5)
            return;
        m.Crest(1.4f, ridge, -0.7f, 2.2f);
        // SpiredTower is drawn while the arguments are evaluated, and its result becomes the
        // height of the flag.
        house.Flag(-2.9f, house.SpiredTower(-2.9f, -1.2f, 0.6f, 4.7f, Paint.StoneWarm, roof), -1.2f, Paint.Blossom);
    }

    static void Spool(MeshKit m, Paint wood)
    {
        m.Prism(0, 0, 0, 8, 0.36f, 0.08f, wood);
        m.Lathe(0, 0.08f, 0, 8, Paint.Red, [(0.24f, 0), (0.3f, 0.14f), (0.3f, 0.34f), (0.24f, 0.48f)]);
        m.Prism(0, 0.56f, 0, 8, 0.36f, 0.08f, wood);
        m.Rod(new(0.35f, 0.05f, 0.3f), new(-0.3f, 1, 0.25f), 0.01f, 0.04f, Paint.Steel, 5);
    }

    public static void Target(HouseKit house, float x, float z)
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z, 0, 1, -15);
        m.Mirror(() => m.Rod(new(0.35f, 0, 0), new(0.1f, 1, -0.05f), 0.05f, 0.05f, Paint.Timber, 4));
        // The radii are 0.48, 0.32 and 0.16. Each smaller disc is 0.02 thicker than the last, so
        // it stands out instead of sharing a face with the one behind it.
        for (int i = 0; i < 3; i++)
            house.Disc(0, 0.85f, 0, 0.48f - i * 0.16f, i == 1 ? Paint.Linen : Paint.Red, 0.06f + i * 0.02f);
    }

    static void WashingLine(MeshKit m, float x, float z)
    {
        using var _ = m.Transform(x, 0, z, -10);
        foreach (float end in new[] { 0, 1.9f })
            m.Box(end, 0, 0, 0.1f, 1.5f, 0.1f, Paint.Timber);
        m.Rod(new(0, 1.4f, 0), new(1.9f, 1.4f, 0), 0.02f, 0.02f, Paint.Linen, 4);
        Paint[] cloth = [Paint.Red, Paint.Leather, Paint.Linen, Paint.Violet];
        // Motion applies to what is drawn while it is set, so the posts and the line come before
        // it and only the cloths get the value 1. Without the reset below, the rest of the house
        // would get it too.
        m.Motion = 1;
        // Odd cloths hang 0.14 lower and are 0.14 longer, so each top edge stays at 1.4, the
        // height of the line.
        for (int i = 0; i < 4; i++)
            m.Box(0.33f + i * 0.42f, 0.8f - i % 2 * 0.14f, 0, 0.36f, 0.6f + i % 2 * 0.14f, 0.04f, cloth[i]);
        m.Motion = 0;
    }
}
