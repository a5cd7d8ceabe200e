namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Settings.Content;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's clan, search results and requests to join. Only updates from the server change them.</summary>
[DataRoot("Clans")]
public sealed class ClansStorage : IDisposable
{
    /// <summary>The tab with the clan's description and the boss.</summary>
    const string BossTab = "AboutClan";

    readonly CategoryFactory _categoryFactory;
    readonly TabStorage _tabs;
    readonly UIMessenger _uiMessenger;
    readonly DynamicConfig _config;
    readonly ItemFactory _itemFactory;
    readonly ClanEntitiesFactory _entityFactory;
    readonly ClanRequestEntityFactory _requestFactory;
    readonly GameMessenger _gameMessenger;

    List<SearchedClanEntity> _searchedClans = [];
    List<SearchedClanEntity> _defaultClans = [];

    /// <summary>The role that the player had when the tabs were created.</summary>
    ClanRoles? _role;

    public ClansStorage(
        CategoryFactory categoryFactory,
        TabStorage tabs,
        UIMessenger uiMessenger,
        DynamicConfig config,
        ItemFactory itemFactory,
        ClanEntitiesFactory entities,
        ClanRequestEntityFactory requests,
        GameMessenger gameMessenger,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        PlayerCurrencies currencies
    )
    {
        _categoryFactory = categoryFactory;
        _tabs = tabs;
        _uiMessenger = uiMessenger;
        _config = config;
        _itemFactory = itemFactory;
        _entityFactory = entities;
        _requestFactory = requests;
        _gameMessenger = gameMessenger;
        BossData.Init(clientConfigs, itemFactory, currencies);
    }

    /// <summary>Called when the clan, the requests to join or the boss have changed.</summary>
    public event Action OnUpdated;

    /// <summary>Whether the server has sent the player's clan, or reported that the player is not in a clan.</summary>
    public bool IsClanAvailable { get; private set; }
    public bool IsInClan => PlayerClan != null;

    /// <summary>Null if the player is not in a clan.</summary>
    public MyClanEntity PlayerClan { get; private set; }

    [Unused]
    public ClanMemberEntity PlayerClanMemberEntity => PlayerClan?.PlayerClanMemberEntity;

    /// <summary>Whether the player is the leader of his clan.</summary>
    public bool IsShowLeaderFunctionality => PlayerClan?.Role == ClanRoles.LEADER;

    public ClanBossData BossData { get; set; } = new();

    /// <summary>The current price of creating a clan.</summary>
    public List<ItemBase> CurrentClanCreatePrice =>
        _config.ClanCreatePrice.ConvertAll(price => _itemFactory.GetItem(price));

    public void Dispose() => IsClanAvailable = false;

    public void UpdateData(ClanPrivateModel model)
    {
        IsClanAvailable = true;
        var clan = model?.ClanPrivateInfo;
        if (clan == null)
        {
            PlayerClan = null;
            CreateEmptyClanTabs(); // If the clan screen is open, it selects its tab again.
        }
        else
        {
            if (PlayerClan == null)
                PlayerClan = _entityFactory.CreateMyClanEntity(clan);
            else
                PlayerClan.UpdateData(clan);

            // New tabs reset the selected one, so a member only gets them if he needs others.
            if (_role != PlayerClan.Role)
                CreatClanTabs();
        }

        _role = PlayerClan?.Role;
        OnUpdated?.Invoke();
        _uiMessenger.Raise(ON_CLAN_INFO_UPDATED);
    }

    void CreateEmptyClanTabs() => CreateTabs("FindClan", "CreateClan", "MyClanRequests", "category_item_investments");

    void CreatClanTabs()
    {
        string[] forAll = [BossTab, "Members", "AidRequests", "category_item_investments"];
        CreateTabs(IsShowLeaderFunctionality ? [.. forAll, "ClanRequests", "EditClan"] : forAll);
    }

    /// <summary>Selects the tab with the boss, so that the clan screen opens there next time.</summary>
    public void SelectBossTab() => _tabs.ClansData?.SelectCategory(BossTab);

    void CreateTabs(params string[] ids) =>
        _tabs.UpdateClansCategories([.. ids.Select(_categoryFactory.CreateClanCategory)]);

    /// <summary>Updates the clan's boss, and the chests that the fight against it fills.</summary>
    public void UpdateChestData(ClanChestModel chest)
    {
        BossData.UpdateData(chest);
        OnUpdated?.Invoke();
        _uiMessenger.Raise(UPDATE_CLAN_BOSS_CHEST);
    }

    // ---- other clans ----

    /// <summary>The results of the last search. Without a search, clans that suit the player.</summary>
    public List<SearchedClanEntity> SearchedClans => IsSearchActive ? _searchedClans : _defaultClans;
    public bool IsSearchActive { get; private set; }

    public void InitDefaultSearchData(List<PublicClanDTO> clans) =>
        _defaultClans = clans.ConvertAll(_entityFactory.CreateSearchedClanEntity);

    /// <summary>Stores the clans that were found. The caller updates the windows.</summary>
    /// <param name="text">Not used.</param>
    public void UpdateSearchData(List<PublicClanDTO> clans, string text) =>
        _searchedClans = clans.ConvertAll(_entityFactory.CreateSearchedClanEntity);

    public void SetSearchActive() => SetSearchActive(true);

    public void ResetSearch() => SetSearchActive(false);

    void SetSearchActive(bool isActive)
    {
        IsSearchActive = isActive;
        _uiMessenger.Raise(UPDATE_CLANS_UI);
    }

    // ---- requests to join ----

    /// <summary>The clans that have invited the player, by the id of the invitation.</summary>
    public OrderedDictionary<string, PersonalReceivedClanRequestEntity> ReceivedRequests { get; } = [];

    /// <summary>The clans that the player has asked to join, by the id of the request.</summary>
    public OrderedDictionary<string, PersonalSentClanRequestEntity> SentRequests { get; } = [];
    public bool IsEmptyReceivedRequests => ReceivedRequests.Count == 0;
    public bool IsEmptySentRequests => SentRequests.Count == 0;

    [Unused]
    public bool IsShowEmptyRequestsState => IsEmptyReceivedRequests && IsEmptySentRequests;

    public void UpdateRequestData(JoinRequestsResultModel result)
    {
        PlayerClan?.UpdateRequestData(result);
        ReceivedRequests.Merge(result.PersonalReceivedRequests, _requestFactory.CreateReceivedClanRequestEntity);
        SentRequests.Merge(result.PersonalSentRequests, _requestFactory.CreateSentClanRequestEntity);
        OnUpdated?.Invoke();
        _uiMessenger.Raise(UPDATE_CLANS_UI);
        _gameMessenger.RaiseEvent(new ClanRequestsUpdateSignal());
    }
}
