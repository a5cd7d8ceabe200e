namespace Korvo.Remote;

/// <summary>A snapshot of a battle: all units and projectiles, and what has happened since the last snapshot.</summary>
public sealed class BattleUpdateModel : RemoteModel
{
    [JsonProperty("i")]
    public int StepId;

    [JsonProperty("tmr")]
    public int timer;

    [JsonProperty("stt")]
    public BattleStatus status;

    /// <summary>The seconds on the clock. While two players place their heroes, this is the time left.</summary>
    [JsonProperty("te")]
    public float time;

    [JsonProperty("ent")]
    public List<BattleEntity> entities;

    [JsonProperty("cst")]
    public List<BattleCastModel> cast;

    [JsonProperty("fr")]
    public List<BattleFireModel> fire;

    [JsonProperty("cell")]
    public List<CellInfo> cells;

    /// <summary>The round, counted from 0.</summary>
    [JsonProperty("sc")]
    public int CurrentStep;

    /// <summary>The number of rounds.</summary>
    [JsonProperty("sm")]
    public int MaxStep;

    [JsonProperty("pto")]
    public int PowerTeamOne;

    [JsonProperty("ptt")]
    public int PowerTeamTwo;

    [JsonProperty("psd")]
    public int PlaySpeed = 1;

    /// <summary>Null if there is nothing to report.</summary>
    [JsonProperty("ntc")]
    public FightNotice Notice;

    [JsonProperty("em")]
    public List<Emoticon> Emotions;

    /// <summary>A cell of the grid and the unit that occupies it. Sent only in debug battles.</summary>
    public sealed class CellInfo
    {
        [JsonProperty("x")]
        public int X;

        [JsonProperty("y")]
        public int Y;

        [JsonProperty("o")]
        public string Id;
    }

    public sealed class Emoticon
    {
        public string Id;
        public int OwnerId;
        public int Team;
    }
}

/// <summary>A notice about the length of the fight: healing becomes weaker, or the time is running out.</summary>
/// <param name="Key">The key of the notice's text.</param>
/// <param name="SecondsLeft">The seconds until the time limit decides the round; null until the limit is near.</param>
public sealed record FightNotice(string Key, int? SecondsLeft = null);
