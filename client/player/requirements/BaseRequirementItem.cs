namespace Korvo.Game.DTO;

/// <summary>
/// One requirement as a screen shows it. Sorting puts buildings and recipes first, then the player's level, then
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
