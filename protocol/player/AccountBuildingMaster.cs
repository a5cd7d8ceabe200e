namespace Korvo.Game.DTO;

/// <summary>The master who runs a building, and what that adds to its crafts.</summary>
public sealed class AccountBuildingMaster
{
    public string BuildType;
    public string Id;
    public int Level;
    public int CraftEffective;
    public int Exp;
}
