namespace Korvo.Settings.Content;

/// <summary>How buildings look and sound.</summary>
public sealed class BuildingsConfig
{
    public List<BuildingConfig> Buildings = [];

    public BuildingConfig GetBuilding(string id) => Buildings.Find(x => x.VisualId == id);
}
