namespace Korvo.Game.DTO;

/// <summary>
/// A requirement as a screen shows it. In lists, buildings and recipes come first, then the player's level, then
/// research.
/// </summary>
public abstract class BaseRequirementItem(ShortItemDto requirement) : IComparable<BaseRequirementItem>
{
    public ShortItemDto Requirement { get; } = requirement;
    public virtual bool IsValid => true;

    int SortValue =>
        this switch
        {
            PlayerLevelRequirementItem => 1,
            TechnologyRequirementItem => 2,
            _ => 0,
        };

    public virtual int CompareTo(BaseRequirementItem other) => SortValue.CompareTo(other.SortValue);
}
