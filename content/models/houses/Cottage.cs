namespace Korvo.ContentBuilder.Models;

/// <summary>The house of a citizen. Its dull colours show that it is none of the player's buildings.</summary>
public static class Cottage
{
    public static void Draw(HouseKit house, int number, bool isTiled)
    {
        var tiles = number % 2 == 0 ? Paint.Brick : Paint.StoneDark;
        var roof = isTiled ? tiles : Paint.Thatch.Mix(Paint.Earth, 0.35f);
        if (number % 2 == 0)
            house.GabledHouse(0, 0, 2.1f, 2, roof, [WallMaterial.Timbered], 0);
        else
            house.Wing(0, 0, 2.5f, 1.9f, roof, [WallMaterial.Timbered], -0.5f);
        house.Chimney(0.6f, -0.45f, 3.5f, 0.34f);
    }
}
