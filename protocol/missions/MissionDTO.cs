namespace Korvo.Game.DTO;

/// <summary>A mission, with its position on the map, prices, strength and possible rewards.</summary>
public sealed class MissionDTO
{
    [JsonProperty("i")]
    public string Id;

    [JsonProperty("n")]
    public string Name;

    [JsonProperty("d")]
    public string Description;

    [JsonProperty("ib")]
    public string ImageBanner;

    [JsonProperty("t")]
    public string Type;

    [JsonProperty("mt")]
    public string MissionType;

    [JsonProperty("p")]
    public Vector2 Position;

    [JsonProperty("s")]
    public List<string> SceneIds = [];

    [JsonProperty("abp")]
    public List<ShortItemDto> AutoBattlePrice = [];

    [JsonProperty("abpp")]
    public List<ShortItemDto> AutoBattlePricePremium = [];

    /// <summary>The price if the heroes have at least <see cref="BlueRatingForAutoBattle"/>.</summary>
    [JsonProperty("abbp")]
    public List<ShortItemDto> AutoBattleBluePrice = [];

    [JsonProperty("abbpp")]
    public List<ShortItemDto> AutoBattleBluePricePremium = [];

    /// <summary>The power with which an automatic battle is won half of the time.</summary>
    [JsonProperty("mr")]
    public int MinRatingForAutoBattle;

    /// <summary>The power from which an automatic battle is always won, and has another price.</summary>
    [JsonProperty("br")]
    public int BlueRatingForAutoBattle;

    [JsonProperty("pi")]
    public List<ChanceShortItemDto> PossibleItems = [];

    [JsonProperty("di")]
    public List<string> DialogIds = [];

    [JsonProperty("nm")]
    public List<string> NextMissions = [];

    [JsonProperty("nr")]
    public int NumberOfRounds;

    [JsonProperty("po")]
    public int Power;

    [JsonProperty("mp")]
    public int MinTutorialPower;

    /// <summary>How many heroes the player can use.</summary>
    [JsonProperty("ds")]
    public int DeckSizeUnit;

    [JsonProperty("ilm")]
    public bool IsLastMission;

    [JsonProperty("ra")]
    public bool ReplayIsNotAllowed;

    [JsonProperty("pr")]
    public List<ShortItemDto> Price = [];

    [JsonIgnore]
    public string ID => Id;
}
