namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>Requires that the player has a certain level.</summary>
public sealed class PlayerLevelRequirementItem(ShortItemDto requirement) : BaseRequirementItem(requirement)
{
    public int TargetPlayerLevel => (int)Requirement.Value;

    public sealed class PlayerLevelRequirementItemFactory : Factory<ShortItemDto, PlayerLevelRequirementItem>;
}
