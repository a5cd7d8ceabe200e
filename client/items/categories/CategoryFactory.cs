/*
 * Maps a category id to a tab object by handing the id to one of the injected factories. Where
 * more than one class fits, the isMain flag or the channel type picks the factory.
 * MainCategoryItem holds this object and calls back into it for its sub-categories, the first time
 * possibly from its own constructor. No tab is kept here, so looking up existing tabs is up to the
 * caller, as the dictionary in MainCategoryItem does.
 */
namespace Korvo.Game.DTO;

using Korvo.Game.Ladder;
using Korvo.Game.Player.Categories;
using Korvo.Game.Quests;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Creates the tabs of all lists from their ids.</summary>
public sealed class CategoryFactory(
    CategoryItem.Factory categoryFactory,
    SubCategoryItem.SubCategoryFactory subCategoryFactory,
    MainCategoryItem.MainCategoryFactory mainCategoryFactory,
    ShopMainCategoryItem.ShopMainCategoryFactory shopMainCategoryFactory,
    ShopSubCategoryItem.ShopSubCategoryFactory shopSubCategoryFactory,
    MainQuestCategory.BaseQuestFactory questFactory,
    DailyQuestCategory.DailyQuestFactory dailyQuestFactory,
    ChatChannelCategory.ChatCategoryFactory chatChannelFactory,
    PrivateChannelCategory.PrivateChatCategoryFactory privateChatCategoryFactory,
    ClanChannelCategory.ClanChannelCategoryFactory clanChannelFactory,
    LeaderboardCategory.LeaderboardCategoryFactory leaderboardCategoryFactory,
    BaseClanCategory.CategoryFactory clanCategoryFactory,
    FriendCategory.FriendCategoryFactory friendCategoryFactory
)
{
    /// <summary>The ids of the quest tabs.</summary>
    public const string CATEGORY_NAME_DAILY = "DailyQuests",
        CATEGORY_NAME_OTHER = "StoryQuests";

    /// <summary>
    /// An id that the config lacks still gives a tab; its IsValid is then false.
    /// </summary>
    public CategoryItem CreateSimpleCategory(string categoryId) => categoryFactory.Create(categoryId);

    /// <summary>Creates a tab for a group of a building's recipes.</summary>
    public CategoryItem CreateBuildingCategory(string categoryId) => categoryFactory.Create(categoryId);

    /// <summary>
    /// MainCategoryItem casts the result for isMain false to SubCategoryItem. The return type does
    /// not show this, so another class here would fail only at run time.
    /// </summary>
    public CategoryItem CreateCategory(bool isMain, string categoryId) =>
        isMain ? mainCategoryFactory.Create(categoryId) : subCategoryFactory.Create(categoryId);

    /// <summary>
    /// ShopMainCategoryItem relies on the same cast, which works because ShopSubCategoryItem
    /// derives from SubCategoryItem.
    /// </summary>
    public CategoryItem CreateShopCategory(bool isMain, string categoryId) =>
        isMain ? shopMainCategoryFactory.Create(categoryId) : shopSubCategoryFactory.Create(categoryId);

    /// <summary>
    /// Channel types without a case of their own get the general chat tab. The type is read first,
    /// so channelInfo must not be null.
    /// </summary>
    public ChatChannelCategory CreateChatChannelCategory(string categoryId, ChannelInfo channelInfo) =>
        channelInfo.ChannelType switch
        {
            ChannelTypes.Clan => clanChannelFactory.Create(categoryId, channelInfo),
            ChannelTypes.Private => privateChatCategoryFactory.Create(categoryId, channelInfo),
            _ => chatChannelFactory.Create(categoryId, channelInfo),
        };

    public LeaderboardCategory CreateLeaderboardCategory(string categoryId) =>
        leaderboardCategoryFactory.Create(categoryId);

    public FriendCategory CreateFriendCategory(string categoryId) => friendCategoryFactory.Create(categoryId);

    public BaseClanCategory CreateClanCategory(string categoryId) => clanCategoryFactory.Create(categoryId);

    public MainQuestCategory CreateMainQuestCategory(string categoryId) => questFactory.Create(categoryId);

    public DailyQuestCategory CreateDailyQuestCategory(string categoryId) => dailyQuestFactory.Create(categoryId);
}
