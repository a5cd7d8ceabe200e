namespace Korvo.Game.DTO;

/// <summary>A tab of the inventory, the workshop or another list.</summary>
public sealed class CategoryTemplateDTO
{
    public string ID;
    public string LocalizationKey;
    public string Icon;
    public string SelectedIcon;
    public int SortOrder;
    public string AggregateCategory;
    public string BackgroundIcon;
}
