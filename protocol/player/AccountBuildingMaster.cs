namespace Korvo.Game.DTO;

/// <summary>The master of one of the player's buildings.</summary>
public sealed class AccountBuildingMaster
{
    public string BuildType;
    public string Id;
    public int Level;

    /// <summary>How much the master adds to the building's efficiency, which is the work per hour.</summary>
    public int CraftEffective;
    public int Exp;
}
