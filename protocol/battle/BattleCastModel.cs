namespace Korvo.Remote;

/// <summary>A spell that is being cast; times are in steps.</summary>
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
