namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>Requires that the master of a building has a certain level.</summary>
public sealed class MasterLevelRequirementItem(ShortItemDto requirement) : BaseRequirementItem(requirement)
{
    public int MasterLevel => (int)Requirement.Value;

    public sealed class MasterLevelRequirementItemFactory : Factory<ShortItemDto, MasterLevelRequirementItem>;
}
