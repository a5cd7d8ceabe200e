namespace Korvo.Game.DTO;

/// <summary>A tab of the inventory, the workshop or another list.</summary>
public sealed class CategoryTemplateDTO
{
    public string ID;
    public string LocalizationKey;
    public string Icon;
    public string SelectedIcon;
    public int SortOrder;

    /// <summary>The id of the inner tab that lists all items of this tab; empty if there is none.</summary>
    public string AggregateCategory;
    public string BackgroundIcon;
}
