namespace Korvo.Const;

/// <summary>Ids of the building types.</summary>
public static class HousesConst
{
    public const string UPGRADE_NOT_EXIST = "none";
    public const string FORGE_HOUSE = "house_forge";
    public const string TOWN_HALL_HOUSE = "house_townhall";
    public const string TRADER_HOUSE = "house_merchant";
    public const string WORKSHOP_HOUSE = "house_workshop";
    public const string LABORATORY_HOUSE = "house_laboratory";
    public const string FARM_HOUSE = "house_farm";
    public const string SAWMILL_HOUSE = "house_sawmill";
    public const string MINE_HOUSE = "house_mine";
    public const string GARDEN_HOUSE = "house_garden";
    public const string BARRACKS_HOUSE = "house_barracks";
    public const string SCHOOL_HOUSE = "house_school";

    /// <summary>The ground and the streets. They are upgraded together with the town hall.</summary>
    public const string TERRAIN_HOUSE = "house_terrain";

    /// <summary>The buildings with recipes, in the order of their tabs.</summary>
    public static readonly IReadOnlyList<string> CraftTabs =
    [
        LABORATORY_HOUSE,
        FORGE_HOUSE,
        WORKSHOP_HOUSE,
        SAWMILL_HOUSE,
        MINE_HOUSE,
        FARM_HOUSE,
    ];
}
