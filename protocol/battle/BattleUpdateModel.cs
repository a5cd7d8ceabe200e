namespace Korvo.Remote;

/// <summary>One step of a battle: everything that stands on the arena, and what happened since the last step.</summary>
public sealed class BattleUpdateModel : RemoteModel
{
    [JsonProperty("i")]
    public int StepId;

    [JsonProperty("tmr")]
    public int timer;

    [JsonProperty("stt")]
    public BattleStatus status;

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

    [JsonProperty("sc")]
    public int CurrentStep;

    [JsonProperty("sm")]
    public int MaxStep;

    [JsonProperty("pto")]
    public int PowerTeamOne;

    [JsonProperty("ptt")]
    public int PowerTeamTwo;

    [JsonProperty("psd")]
    public int PlaySpeed = 1;

    /// <summary>Null at first.</summary>
    [JsonProperty("ntc")]
    public FightNotice Notice;

    [JsonProperty("em")]
    public List<Emoticon> Emotions;

    /// <summary>A cell of the grid and who occupies it.</summary>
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

/// <summary>What the length of a fight has changed.</summary>
/// <param name="Key">Of the text that says it.</param>
/// <param name="SecondsLeft">Until the clock decides the round, once they are few; else null.</param>
public sealed record FightNotice(string Key, int? SecondsLeft = null);
