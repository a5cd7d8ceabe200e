namespace Korvo.Game.DTO;

using Korvo.Logging;

/// <summary>The order in which the requirements of a recipe are shown. The building and its master come last.</summary>
public sealed class CraftRequirementsComparer : IComparer<BaseRequirementItem>
{
    public int Compare(BaseRequirementItem first, BaseRequirementItem second)
    {
        if (first != null && second != null)
            return Rank(first).CompareTo(Rank(second));
        VantorLog.LogError(LogCategory.PLAYER_STATE, "Some of requirements is null");
        return 0;
    }

    static int Rank(BaseRequirementItem item) =>
        item switch
        {
            MasterLevelRequirementItem => 2,
            BuildingRequirementItem => 1,
            _ => 0,
        };
}
