namespace Korvo.Remote;

/// <summary>Buys a hero, or the hero's next levels, star or rarity.</summary>
public sealed class UnitUpRequestDto : RemoteRequest
{
    public const string LEVEL_UP_CMD_EVENT = "levelup";
    public const string STAR_UP_CMD_EVENT = "starup";
    public const string RARITY_UP_CMD_EVENT = "rarityup";

    public string UnitId;

    /// <summary>The level, star or rarity after the step.</summary>
    public int Level;
    public string EventCmd;
}

/// <summary>Asks what a hero would be like after the next step.</summary>
public sealed class CharacterGetLevelUpDataRequest : RemoteRequest
{
    public string Uid;
    public int NextLevel;
}

/// <summary>Asks what up to ten more levels cost.</summary>
public sealed class CharacterGetLevelsUpCostRequest : RemoteRequest
{
    public string UnitId;
    public int CurrentLevel;
}

public sealed class UnitLevelUpTenOrLessModel : RemoteModel
{
    public List<ShortItemDto> TotalCost;
    public int TotalLevels;
}

public sealed class NextLevelDataResponse : RemoteModel;
