namespace Korvo.Settings.Models;

/// <summary>How a piece of gear looks on the hero who wears it.</summary>
public sealed class BattleVisualDto
{
    [JsonProperty("mvi")]
    public string ModelVisualId;

    [JsonProperty("svi")]
    public List<string> SkinsVisualIds;

    [JsonProperty("dyes")]
    public List<BattleDyeData> Dyes;

    [JsonProperty("tvi")]
    public string TransmogVisualId;

    [JsonProperty("pi")]
    public string PatternId;

    [JsonProperty("rvi")]
    public Rarity Rarity;
}

public sealed class BattleDyeData
{
    [JsonProperty("vi")]
    public string DyeVisualId;

    [JsonProperty("li")]
    public int LayerIndex;
}
