namespace Korvo.Remote;

/// <summary>An attack or skill that a unit is preparing. Its times are in snapshots, ten for each second.</summary>
public sealed class BattleCastModel
{
    public string uid;
    public string spellId;
    public string visualId;
    public string ownerId;
    public string targetId;

    [JsonProperty("castTime")]
    public int castUpdates;

    [JsonProperty("curCastTime")]
    public int remainCastUpdates;
}
