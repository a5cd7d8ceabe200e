namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>A level that the master of a building must have reached.</summary>
public sealed class MasterLevelRequirementItem(ShortItemDto requirement) : BaseRequirementItem(requirement)
{
    public int MasterLevel => (int)Requirement.Value;

    public sealed class MasterLevelRequirementItemFactory : Factory<ShortItemDto, MasterLevelRequirementItem>;
}
