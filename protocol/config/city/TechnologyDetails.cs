namespace Korvo.Game.DTO;

/// <summary>What the research screens show about one level of a technology.</summary>
public sealed class TechnologyDetails
{
    public int Level;
    public string Description;
    public string RuneTemplateId;
    public string RingTemplateId;
    public List<BaseTechnologyUpgradeData> Upgrades = [];

    /// <summary>Whether the upgrades fit in one line.</summary>
    public bool IsNeedShowShortForm =>
        Upgrades == null
        || Upgrades.Count == 0
        || Upgrades.Count == 1 && !(Upgrades[0] is CharacteristicUpgradesData { Characteristics.Count: >= 3 });
}
