namespace Korvo.Game.DTO;

/// <summary>One level of the master of a building.</summary>
public sealed class BuildingMasterClientView
{
    public string Id;
    public int Level;
    public int LevelUpExp;
    public int CraftEffective;
    public int BuildingLevelRequirement;
    public bool IsMaxLevel;
    public string BuildingType;
    public string CitizenId;
    public List<string> UnlockedRecipes = [];
    public string Tip;
}
