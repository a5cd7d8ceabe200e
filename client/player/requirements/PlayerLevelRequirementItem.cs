namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>A level that the player must have reached.</summary>
public sealed class PlayerLevelRequirementItem(ShortItemDto requirement) : BaseRequirementItem(requirement)
{
    public int TargetPlayerLevel => (int)Requirement.Value;

    public sealed class PlayerLevelRequirementItemFactory : Factory<ShortItemDto, PlayerLevelRequirementItem>;
}
