/*
 * Connects the clan screen's tabs, lists and buttons to the clan, aid and investment controllers.
 * A button in a list raises a message, and its handler reads the chosen clan, member or request
 * from the cache and sends the action to a controller. Changes come back through
 * ON_CLAN_INFO_UPDATED or a reply callback, which update the stored state and raise
 * UPDATE_CLANS_UI to redraw the views. PrepareShow adds the subscriptions, then prepares the forms
 * and the search, which the other parts of the class contain. The selected tab is held both in the
 * cache and in the tab storage, and must be kept equal.
 */
namespace Korvo.UI.Windows;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Remote;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The screen of the player's clan, or of the clans that he can join. The buttons in its lists raise a message, and put
/// the clan, member or request that they belong to into the cache.
/// </summary>
public sealed partial class ClansScreenView : BaseWindow
{
    const string AidTab = "AidRequests";
    const string InvestmentsTab = "category_item_investments";
    const string InvestmentsTutorialKey = "investment_tutorial";
    const string ShowInvestmentsTutorial = "ShowInvestmentTutorialPopupNode";
    /// <summary>
    /// The highest position in the sorting cycle, one less than the number of sortings.
    /// </summary>
    static readonly int _lastSorting = Enum.GetValues<MembersSortingEnum>().Length - 1;
    static readonly TimeSpan _aidRefreshPause = TimeSpan.FromSeconds(10);

    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("aid"), Optional]
    GridCarouselDataView _aidRequests;

    ClansController _clans;
    CacheDataController _cache;
    TabStorage _tabs;
    Player _player;
    ClanLogoStorage _logos;
    NotificationController _notifications;
    ClansStorage _storage;
    AidRequestsConroller _aid;
    InvestmentsController _investments;
    int _sorting;
    /// <summary>
    /// The time of the last refresh of the aid requests. Its default lies far in the past, so the
    /// first refresh is not held back.
    /// </summary>
    DateTimeOffset _aidRefreshed;

    [Inject]
    void Construct(
        ClansController clans,
        CacheDataController cache,
        TabStorage tabs,
        Player player,
        ClanLogoStorage logos,
        NotificationController notifications,
        ClansStorage storage,
        AidRequestsConroller aid,
        InvestmentsController investments
    )
    {
        _clans = clans;
        _cache = cache;
        _tabs = tabs;
        _player = player;
        _logos = logos;
        _notifications = notifications;
        _storage = storage;
        _aid = aid;
        _investments = investments;
    }

    // ---- showing and hiding ----

    public override void PrepareShow()
    {
        Subscribe(MAIN_CATEGORY_SELECTED, OnCategorySelected);
        Subscribe(LEAVE_CLAN, LeaveClan);
        Subscribe(JOIN_CLAN, JoinClan);
        Subscribe(ACCEPT_CLAN_REQUEST, AcceptClanRequest);
        Subscribe(CLAN_ACCEPT_MEMBER, ClanAcceptMember);
        Subscribe(CLAN_KICK_MEMBER, KickPlayer);
        Subscribe(DELETE_CLAN_REQUEST, DeleteRequest);
        Subscribe(DELETE_ALL_INVITE_REQUESTS, DeleteAllInviteRequests);
        Subscribe(DELETE_ALL_REQUESTS, DeleteAllRequests);
        Subscribe(ON_CLAN_INFO_UPDATED, OnClanInfoUpdated);
        _aid.OnRequestsDataUpdated += OnAidRequestsUpdated;
        // The controller's event needs its own removal on hide, or each further show would add the
        // handler once more.
        RunWhenHidden(() => _aid.OnRequestsDataUpdated -= OnAidRequestsUpdated);

        // The clan may have changed while the screen was hidden, so the cached member is looked up
        // again before anything is shown.
        UpdateSelectedMember();
        PrepareForms();
        PrepareSearch();
        // The aid list is optional, so scrolling is skipped where there is none.
        _aidRequests.OrNull()?.ScrollToBegin();
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        HighlightTab();
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        // Covers a screen that opens with the investments tab already selected. OnCategorySelected
        // covers a later switch to it.
        if (SelectedTab?.Id == InvestmentsTab)
            TryShowInvestmentsTutorial();
    }

    void OnClanInfoUpdated()
    {
        // The tab, the member and the form are brought up to date first, so that the views redrawn
        // by the message at the end read the new state.
        KeepTabSelected();
        UpdateSelectedMember();
        RefreshEditForm();
        Raise(UPDATE_CLANS_UI);
    }

    /// <summary>Looks up the selected member again, because each update of the clan creates new objects.</summary>
    void UpdateSelectedMember()
    {
        var selected = _cache.GetData<ClanMemberEntity>(UIConst.SELECTED_CLAN_MEMBER);
        if (selected == null)
            return;

        var updated = _storage.PlayerClan?.Members.Find(member => member.ID == selected.ID);
        // If the member has left or the player has no clan, null is stored. KickPlayer and
        // ClanAcceptMember then do nothing.
        _cache.AddCacheData(UIConst.SELECTED_CLAN_MEMBER, updated);
    }

    void OnAidRequestsUpdated() => Raise(UPDATE_CLANS_UI);

    // ---- the tabs ----

    CategoryItem SelectedTab => _cache.GetData<CategoryItem>(UIConst.CLANS_SELECTED_MAIN_CATEGORY_CACHE_NAME);

    /// <summary>Keeps the same page open when the player's rank changes, because that replaces the tabs.</summary>
    void KeepTabSelected()
    {
        if (SelectedTab is not { } tab || _tabs.ClansData.Categories.Contains(tab))
            return;
        // The new tab is found by the old one's Id. HighlightTab must follow, because it copies
        // the newly selected tab into the cache.
        _tabs.ClansData.SelectCategory(tab.Id);
        HighlightTab();
    }

    /// <summary>
    /// Copies the selection from the tab storage to the cache and the layout. OnCategorySelected
    /// goes the other way, since a tap puts the tab into the cache first.
    /// </summary>
    void HighlightTab()
    {
        if (_tabs.ClansData?.SelectedCategory is not { } tab)
            return;
        _cache.AddCacheData(UIConst.CLANS_SELECTED_MAIN_CATEGORY_CACHE_NAME, tab);
        _tabLayout.SetSelectedElementIndex(tab.Index);
    }

    void OnCategorySelected()
    {
        if (SelectedTab is not { } tab)
            return;

        _tabs.ClansData.SelectedCategory = tab;
        _tabLayout.SetSelectedElementIndex(tab.Index);
        Raise(UPDATE_CLANS_UI);

        if (tab.Id == AidTab)
            RefreshAid();
        if (tab.Id == InvestmentsTab)
            TryShowInvestmentsTutorial();
    }

    void RefreshAid()
    {
        var now = Clock.WallClock.GetUtcNow();
        // Switching tabs back and forth sends at most one refresh per pause. After a refresh at
        // 12:00:00, a switch at 12:00:10 is still skipped and one at 12:00:11 is not.
        if (now - _aidRefreshed <= _aidRefreshPause)
            return;

        _aidRefreshed = now;
        _aid.UpdateRequestsList();
    }

    /// <summary>Shows the tutorial for investments, once for each player on this device.</summary>
    void TryShowInvestmentsTutorial()
    {
        // The player's id is part of the key, so accounts on one device are counted separately: id
        // 42 gives "42investment_tutorial".
        string key = _player.ID.ToString(CultureInfo.InvariantCulture) + InvestmentsTutorialKey;
        bool wasShown = Prefs.GetInt(key) != 0;
        // If the requirements are not met, nothing is saved, so the tutorial can still appear on a
        // later visit.
        if (wasShown || !_investments.IsRequirementsComplete())
            return;

        Raise(ShowInvestmentsTutorial);
        Prefs.Set(key, 1);
    }

    // ---- the members ----

    public void SelectNextMemberSortingFilter() => SortMembers(_sorting == _lastSorting ? 0 : _sorting + 1);

    public void SelectPreviousMemberSortingFilter() => SortMembers(_sorting == 0 ? _lastSorting : _sorting - 1);

    void SortMembers(int sorting)
    {
        // The position is stored even without a clan, although there is nothing to sort then.
        _sorting = sorting;
        _storage.PlayerClan?.SortMembers(sorting);
        Raise(UPDATE_CLANS_UI);
    }

    void LeaveClan()
    {
        Raise(TRY_HIDE_TOOLTIP);
        AskForConfirmation(
            _storage.IsShowLeaderFunctionality ? "warning.leaving_clan_leader" : "warning.leaving_clan",
            () =>
                _clans.LeaveClan(error =>
                {
                    if (error != ServerError.OK)
                        return;
                    // The reply may come after the screen is destroyed. The form is cleared only
                    // if it still exists, but the toast is shown either way.
                    if (IsAlive)
                        ResetCreateClanInfo();
                    ShowToast("notifications.clan_left");
                })
        );
    }

    void KickPlayer()
    {
        // The member is read before the dialog opens and kept for the callback. A clan update that
        // replaces the cached member meanwhile cannot change who is removed.
        var member = _cache.GetData<ClanMemberEntity>(UIConst.SELECTED_CLAN_MEMBER);
        if (member == null)
            return;

        Raise(TRY_HIDE_TOOLTIP);
        AskForConfirmation(
            "warning.kicking_member",
            () =>
                _clans.MemberKick(
                    member.ID,
                    error =>
                    {
                        if (error == ServerError.OK)
                            ShowToast("notifications.member_kicked");
                        // The tooltip may have been opened again while the player confirmed or the
                        // server answered, so it is hidden a second time, even after an error.
                        Raise(TRY_HIDE_TOOLTIP);
                        Raise(UPDATE_CLANS_UI);
                    }
                ),
            member.Name
        );
    }

    static void AskForConfirmation(string textKey, Action onYes, string player = null) =>
        DialogWindow.Instance.ShowDialogYesNo("message.warning", textKey, onYes, onCancel: null, player);

    // ---- requests to join ----

    void AcceptClanRequest() => ChangeRequest(ChangeClanRequestStatus.ACCEPTED, "notifications.clan_joined");

    void DeleteRequest() => ChangeRequest(ChangeClanRequestStatus.DECLINED, "notifications.request_declined");

    /// <summary>
    /// Accepting and declining differ just in the status and the toast. The status is sent as the
    /// name of the enum member, such as "ACCEPTED", so renaming a member changes what the server
    /// receives.
    /// </summary>
    void ChangeRequest(ChangeClanRequestStatus status, string toast)
    {
        var request = _cache.GetData<ClanRequestEntity>(UIConst.SELECTED_CLAN_REQUEST);
        if (request == null)
            return;

        _clans.ChangeClanRequestStatus(
            new() { RequestId = request.RequestId, NewStatus = status.ToString() },
            _notifications.CreateSuccessToast(toast)
        );
    }

    void DeleteAllRequests() => DeclineAll(JoinRequestType.REQUEST);

    void DeleteAllInviteRequests() => DeclineAll(JoinRequestType.INVITE);

    /// <summary>
    /// The type, too, is sent by its enum name: "REQUEST" or "INVITE".
    /// </summary>
    void DeclineAll(JoinRequestType type) =>
        _clans.DeclineAllClanRequests(
            new() { Type = type.ToString() },
            _notifications.CreateSuccessToast("notifications.all_requests_declined")
        );

    /// <summary>
    /// Here the player himself is the candidate, and the clan is named. ClanAcceptMember uses the
    /// same request with the player as the inviter and the selected member as the candidate.
    /// </summary>
    void JoinClan()
    {
        if (_cache.GetData<BaseClanEntity>(UIConst.SELECTED_CLAN_ENTITY) is { } clan)
            SendJoinRequest(
                new() { Candidate = _player.ID, ClanId = clan.ClanId },
                "notifications.join_clan_request_sent"
            );
    }

    void ClanAcceptMember()
    {
        if (_cache.GetData<ClanMemberEntity>(UIConst.SELECTED_CLAN_MEMBER) is { } member)
            SendJoinRequest(
                new() { Inviter = _player.ID, Candidate = member.ID },
                "notifications.clan_member_accepted"
            );
    }

    void SendJoinRequest(ClanJoinRequestModel request, string toast)
    {
        var showToast = _notifications.CreateSuccessToast(toast);
        _clans.JoinClan(
            request,
            error =>
            {
                // The toast callback receives the error, and the views are refreshed whether or
                // not the request succeeded.
                showToast(error);
                Raise(UPDATE_CLANS_UI);
            }
        );
    }

    void ShowToast(string key) => _notifications.ShowToast(key, isCounted: true);
}
