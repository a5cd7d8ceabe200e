/*
 * Finds a building by visual id, or null if none matches.
 */
namespace Korvo.Settings.Content;

public sealed class BuildingsConfig
{
    public List<BuildingConfig> Buildings = [];

    public BuildingConfig GetBuilding(string id) => Buildings.Find(x => x.VisualId == id);
}
