namespace Korvo.Game.Player.Categories;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// A tab of a list. If its id is missing in the config, the tab is invalid, and has neither a name nor icons.
/// </summary>
public class CategoryItem : INotificationBadge, IComparable<CategoryItem>
{
    /// <summary>The tabs for items whose own tab is missing in the config.</summary>
    public const string FALLBACK_MAIN_CATEGORY = "exception_main_category",
        FALLBACK_SUB_CATEGORY = "exception_sub_category";

    /// <summary>The position of the tab among the visible tabs.</summary>
    public int Index;
    public bool IsLastTab;
    public CategoryTemplateDTO Config;

    INotificationBadge _parentBadge;

    public CategoryItem(string id, DynamicConfig dynamicConfig)
    {
        Id = id;
        Config = GetCategoryConfig(id, dynamicConfig);
        if (Config == null)
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Can not find category config " + id);
    }

    public string Id { get; }
    public bool IsValid => Config != null;

    [Unused]
    public bool IsFirstTab => Index == 0;
    public virtual string LocalizedName => Config?.LocalizationKey.Translate() ?? "";

    [Unused]
    public string TabBackgroundIcon => IsValid ? Config.Icon + "_tab" : "";

    [Unused]
    public string ActiveCategoryIcon => IsValid ? Config.Icon + "_active" : "";

    [Unused]
    public string InactiveCategoryIcon => IsValid ? Config.Icon + "_inactive" : "";

    [Unused]
    public string BackgroundIcon => Config?.BackgroundIcon ?? "";
    public string CharacterIcon => IsValid ? Config.BackgroundIcon + "_character" : "";

    [Unused]
    public virtual INotificationBadge BadgeInterface => this;

    public virtual List<string> GetId() => [Config?.ID ?? Id];

    public virtual INotificationBadge GetParent() => _parentBadge;

    public virtual void SetParent(INotificationBadge parent) => _parentBadge = parent;

    /// <summary>Tabs with a higher sort order come first.</summary>
    public virtual int CompareTo(CategoryItem other) =>
        (other.Config?.SortOrder ?? 0).CompareTo(Config?.SortOrder ?? 0);

    protected virtual CategoryTemplateDTO GetCategoryConfig(string id, DynamicConfig dynamicConfig) =>
        dynamicConfig.GetCategoryConfig(id);

    public sealed class Factory : Factory<string, CategoryItem>;
}
