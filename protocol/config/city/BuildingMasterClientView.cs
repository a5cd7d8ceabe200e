namespace Korvo.Game.DTO;

/// <summary>One level of the master of a building.</summary>
public sealed class BuildingMasterClientView
{
    public string Id;
    public int Level;

    /// <summary>The experience that takes the master to the next level.</summary>
    public int LevelUpExp;

    /// <summary>The work per hour that the master adds to the building's.</summary>
    public int CraftEffective;
    public int BuildingLevelRequirement;
    public bool IsMaxLevel;
    public string BuildingType;
    public string CitizenId;
    public List<string> UnlockedRecipes = [];
    public string Tip;
}
