/*
 * Draws a cottage of fixed size in the caller's two paints, from footing to chimney; the roof's
 * paint also gives door and dormer their shades.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>Where townsfolk live.</summary>
public static class Cottage
{
    public static void Draw(HouseKit house, Paint roof, Paint wall)
    {
        var m = house.Kit;
        house.Footing(2.4f, 1.9f, 0.3f, Paint.Stone);
        house.Storey(0.25f, 2.2f, 1.7f, 1.5f, wall);
        m.Gable(0, 1.75f, 0, 2.25f, 1.75f, 1.45f, roof, 0.3f, 5);
        house.Door(-0.45f, 0.88f, 0.6f, 1.2f, roof.Shade(0.8f));
        house.Window(0.55f, 0.8f, 0.90f, 0.5f, 0.55f, true);
        // dormer
        m.Box(0.45f, 2.1f, 0.55f, 0.6f, 0.62f, 0.6f, wall);
        house.Window(0.45f, 2.28f, 0.83f, 0.26f, 0.3f);
        // Turned by 90 degrees, so that the dormer's ridge runs across that of the main roof.
        using (m.At(0.45f, 2.7f, 0.5f, 90))
            m.Gable(0, 0, 0, 0.75f, 0.6f, 0.42f, roof.Shade(1.1f), 0.1f, 2, wall);
        house.Chimney(-0.75f, 0.25f, 3.5f, 0.34f);
    }
}
