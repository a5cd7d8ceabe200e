namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The positions of houses and streets, from which the ground and the paths of people are made.</summary>
public static class TownPlan
{
    /// <summary>The highest level of the streets, the land, and all houses except the town hall.</summary>
    public const int MaxTownLevel = 5;

    /// <summary>The highest level of the town hall.</summary>
    public const int MaxHallLevel = 6;

    /// <param name="Name">The type of the house without the prefix "house_".</param>
    public sealed record Site(
        string Name,
        Vector2 Position,
        float Yaw,
        Action<HouseKit, int> Draw,
        Action<MeshKit> Emblem,
        float Width = 6,
        int MaxLevel = MaxTownLevel
    );

    /// <param name="MinLevel">The level of the town from which the street exists.</param>
    public sealed record Street(int MinLevel, float HalfWidth, Vector2[] Points);

    public static readonly Vector2 Square = new(0, -2.8f);

    public static readonly Site[] Sites =
    [
        new("townhall", new(0, -10.6f), 0, Hall.Draw, Hall.Emblem, 7.8f, MaxHallLevel),
        new("mine", new(-8.6f, -10.6f), 6, Mine.Draw, Mine.Emblem),
        new("school", new(8.6f, -10.6f), -6, School.Draw, School.Emblem),
        new("barracks", new(-17, -9.2f), 18, Barracks.Draw, Barracks.Emblem),
        new("laboratory", new(17, -9.2f), -18, Laboratory.Draw, Laboratory.Emblem),
        new("forge", new(-9.8f, -2.5f), 10, Forge.Draw, Forge.Emblem),
        new("workshop", new(9.8f, -2.5f), -10, WorkshopHouse.Draw, WorkshopHouse.Emblem),
        new("sawmill", new(-13.6f, 4.8f), 8, Sawmill.Draw, Sawmill.Emblem),
        new("garden", new(-5.2f, 4.8f), 4, Garden.Draw, Garden.Emblem),
        new("merchant", new(5.2f, 4.8f), -4, Market.Draw, Market.Emblem),
        new("farm", new(13.6f, 4.8f), -8, Farm.Draw, Farm.Emblem),
    ];

    /// <summary>
    /// The points on the streets that routes can use at every level of the town. People appear and disappear at those
    /// that begin with "Spawn".
    /// </summary>
    public static readonly OrderedDictionary<string, Vector2> Places = new()
    {
        ["Spawn_east"] = new(26, 1.1f),
        ["Spawn_1"] = new(0, 17),
        ["Spawn_2"] = new(-26, 1.1f),
        ["Spawn_hall"] = new(0, -8.4f),
        ["Interest_1"] = new(2.5f, -1.2f),
        ["Interest_market"] = new(5, 8.1f),
        ["Square"] = new(0, 1.1f),
        ["Well"] = new(-2.5f, -1.2f),
        ["Hall"] = new(0, -6.6f),
        ["Bridge"] = new(0, 8.1f),
        ["Mine"] = new(-8.3f, -7.2f),
        ["Forge"] = new(-9.4f, 1.1f),
        ["Workshop"] = new(9.4f, 1.1f),
        ["Garden"] = new(-5, 8.1f),
        ["Sawmill"] = new(-13.2f, 8.1f),
        ["Farm"] = new(13.2f, 8.1f),
    };

    /// <summary>Streets are only connected at points that both of them contain.</summary>
    static readonly Street[] Streets =
    [
        CreateStreet(1, 1.2f, (0, 22), (0, 17), (0, 14.2f), (0, 11.3f), (0, 8.1f), (0, 4.6f), (0, 1.1f)), // over the bridge
        // Around the square.
        CreateStreet(
            1,
            1.5f,
            (0, 1.1f),
            (-2.5f, -1.2f),
            (-2.5f, -4.4f),
            (0, -6.6f),
            (2.5f, -4.4f),
            (2.5f, -1.2f),
            (0, 1.1f)
        ),
        CreateStreet(1, 1, (0, -6.6f), (0, -8.4f)),
        // From gate to gate.
        .. CreateMirroredStreets(
            1,
            1,
            (0, 1.1f),
            (5, 1),
            (9.4f, 1.1f),
            (15, 1),
            (19, 1.1f),
            (23.5f, 1.1f),
            (26, 1.1f),
            (32, 1.6f)
        ),
        .. CreateMirroredStreets(1, 0.7f, (0, 8.1f), (5, 8.1f), (9.4f, 8), (13.2f, 8.1f)), // along the river
        CreateStreet(1, 0.8f, (0, -6.6f), (-4.5f, -6.8f), (-8.3f, -7.2f), (-12.5f, -6.6f), (-15.8f, -5.6f)),
        CreateStreet(2, 0.8f, (0, -6.6f), (4.5f, -6.8f), (8.3f, -7.2f), (12.5f, -6.6f), (15.8f, -5.6f)),
        .. CreateMirroredStreets(3, 0.7f, (15.8f, -5.6f), (15.2f, -2.4f), (15, 1)),
        .. CreateMirroredStreets(4, 0.55f, (9.4f, 1.1f), (9.4f, 4.6f), (9.4f, 8)),
        .. CreateMirroredStreets(5, 0.6f, (13.2f, 8.1f), (18.2f, 7.9f), (18.8f, 4.6f), (19, 1.1f)),
    ];

    public static IEnumerable<Street> GetStreets(int level) => Streets.Where(street => street.MinLevel <= level);

    /// <summary>Returns the distance to the nearest street, which is negative on the street.</summary>
    public static float GetStreetDistance(Vector2 p, int level)
    {
        float best = Vector2.Distance(p, Square) - 3;
        foreach (var street in Streets)
            for (int i = 1; i < street.Points.Length && street.MinLevel <= level; i++)
            {
                Vector2 from = street.Points[i - 1];
                Vector2 along = street.Points[i] - from;
                float t = Math.Clamp(Vector2.Dot(p - from, along) / along.LengthSquared(), 0, 1);
                best = Math.Min(best, (p - from - along * t).Length() - street.HalfWidth);
            }
        return best;
    }

    public static bool IsOnSite(Vector2 p) =>
        Array.Exists(
            Sites,
            site => Math.Abs(p.X - site.Position.X) < site.Width / 2 && Math.Abs(p.Y - site.Position.Y) < 2.6f
        );

    static Street CreateStreet(int minLevel, float halfWidth, params (float X, float Z)[] points) =>
        new(minLevel, halfWidth, [.. points.Select(p => new Vector2(p.X, p.Z))]);

    static Street[] CreateMirroredStreets(int minLevel, float halfWidth, params (float X, float Z)[] points) =>
        [
            CreateStreet(minLevel, halfWidth, points),
            CreateStreet(minLevel, halfWidth, [.. points.Select(p => (0 - p.X, p.Z))]),
        ];
}
