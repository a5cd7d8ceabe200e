/*
 * Builds a filtered list of links from the dynamic config and derives the groups, the news entry
 * and the reward total from it on each access. Initialize subscribes Rebuild to the config's
 * update event, so the list stays empty until the first update after that; Dispose ends the
 * subscription. Rebuild creates new items each time, so an item taken from an earlier list is no
 * longer part of the storage afterwards.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Social;
using Korvo.Protocol;
using Korvo.Settings;

/// <summary>The game's social media pages for this platform and language, and the rewards for following them.</summary>
[DataRoot("SocialMediaStorage")]
public sealed class SocialMediaStorage(
    DynamicConfig dynamicConfig,
    PlayerAccountInfo playerAccountInfo,
    ItemFactory itemFactory,
    SpecialReactiveProperty<UISettings> uiSettings
) : IInitializable, IDisposable
{
    const string NEWS = "news";
    const string COMMUNITY = "community";
    const string JOIN_US = "joinUs";

    readonly string _currentPlatform = SystemInfo.Current.Platform;
    readonly List<SocialMediaItem> _allMediaItems = [];

    public List<SocialMediaItem> VisibleMediaItems => _allMediaItems.FindAll(item => item.Id != NEWS);

    /// <summary>Caution: the first letter of this name is a Cyrillic "С".</summary>
    [Unused]
    public List<SocialMediaItem> СommunityMediaItems => _allMediaItems.FindAll(item => item.GroupId == COMMUNITY);

    [Unused]
    public List<SocialMediaItem> JoinUsMediaItems => _allMediaItems.FindAll(item => item.GroupId == JOIN_US);
    public SocialMediaItem NewsSocialItem => _allMediaItems.Find(item => item.Id == NEWS);

    [Unused]
    public int CommunityMediaItemsCount => СommunityMediaItems.Count;

    [Unused]
    public int JoinUsMediaItemsCount => JoinUsMediaItems.Count;
    /// <summary>
    /// Adds up only the first reward of each item whose reward is not hidden. Rewards with counts
    /// [50, 10] and [20] give 70; items without rewards are filtered out first, because rewards[0]
    /// would throw on an empty list.
    /// </summary>
    public long TotalAvailableRewardCount =>
        _allMediaItems
            .Where(item => !item.IsHideReward)
            .Select(item => item.Rewards)
            .Where(rewards => rewards.Count > 0)
            .Sum(rewards => rewards[0].ItemCount);

    public void Initialize() => dynamicConfig.OnDataUpdated += Rebuild;

    public void Dispose() => dynamicConfig.OnDataUpdated -= Rebuild;

    void Rebuild()
    {
        _allMediaItems.Clear();
        foreach (var link in dynamicConfig.SocialMedia.Where(IsAvailable))
        {
            var item = new SocialMediaItem(playerAccountInfo, itemFactory);
            item.SetData(link);
            _allMediaItems.Add(item);
        }
    }

    bool IsAvailable(SocialMediaDTO link)
    {
        // A link without an entry in the UI settings, or with no settings loaded, has no
        // restrictions and is shown.
        if (uiSettings.Value?.IULocalizationSettings.Find(settings => settings.ID == link.Id) is not { } audience)
            return true;
        // The platform must be listed, whereas an empty list of allowed languages admits all of
        // them. The excluded languages win: a language that is in both lists hides the link.
        var language = Localization.CurrentLanguage.Language;
        return audience.PlatformAvailible.Contains(_currentPlatform)
            && (audience.LocalizationAvailable.Count == 0 || audience.LocalizationAvailable.Contains(language))
            && !audience.LocalizationNotAvailable.Contains(language);
    }
}
