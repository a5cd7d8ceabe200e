/*
 * Connects the main screen with the rest of the client: while shown, it listens to UI events, taps
 * on the city, chat news and in-game events, and turns them into navigation events or popup
 * checks. Each handler added with += is paired with a removal in RunWhenHidden, so that showing
 * the window again does not make it run twice. Popups are checked in two ways: through an element
 * queued on the waiter at each show, and through CheckPopups, which asks the service directly.
 * Frame works apart from this and polls the current download.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.GameInput.Raycast;
using Korvo.Social;
using KorvoGame.CityScene;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The main screen, over the town, with the craft slots and the buttons that open all other screens. A tap on a
/// building opens the screen of that building.
/// </summary>
public sealed partial class CityWindow : BaseWindow
{
    const string InvestmentsTab = "category_item_investments";

    [Authored("chatBadge")]
    SceneObject _chatBadgeObject;

    [Authored("unread")]
    Label _newMessagesCount;

    [Authored("download")]
    SceneObject _downloadWidget;

    [Authored("downloaded")]
    Image _downloadWidgetProgress;

    [Authored("percent")]
    Label _downloadWidgetPercent;
    RaycastController _raycastController;
    CityView _cityView;
    CityController _cityController;
    CampaignStorage _campaignStorage;
    TabStorage _tabStorage;
    BackgroundDownloadingManager _downloads;
    ChannelsData _channelsData;
    ChatController _chatController;
    InGameEventsStorage _inGameEventsStorage;
    /// <summary>
    /// Shared with the merge callbacks, which queue their result popup here too, under their own
    /// MainScreenOrder value.
    /// </summary>
    MainScreenWaiter _mainScreenWaiter;
    MainScreenPopupService _popupService;

    [Inject]
    void Construct(
        RaycastController raycasts,
        CityView cityView,
        CityController cityController,
        CampaignStorage campaigns,
        TabStorage tabs,
        BackgroundDownloadingManager downloads
    )
    {
        _raycastController = raycasts;
        _cityView = cityView;
        _cityController = cityController;
        _campaignStorage = campaigns;
        _tabStorage = tabs;
        _downloads = downloads;
    }

    [Inject]
    void ConstructNews(
        ChannelsData channels,
        ChatController chat,
        InGameEventsStorage events,
        MainScreenWaiter waiter,
        MainScreenPopupService popups
    )
    {
        _channelsData = channels;
        _chatController = chat;
        _inGameEventsStorage = events;
        _mainScreenWaiter = waiter;
        _popupService = popups;
    }

    /// <summary>
    /// Paired with OnDisabled, which raises the opposite event, so both must be kept in step when
    /// one of them changes.
    /// </summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        Raise(ENABLE_AUTOUPDATE_MAILS_STATUS);
    }

    protected override void OnDisabled() => Raise(DISABLE_AUTOUPDATE_MAILS_STATUS);

    public override void PrepareShow()
    {
        base.PrepareShow();
        // The button of the chat is enabled when the list of channels arrives.
        var viewModel = GetComponent<ContextDataViewModel>();
        _chatController.OnChannelsDataReceived += viewModel.ExecuteUpdate;
        // The lambda keeps the local view model, so the delegate removed here has the same target
        // and method as the one added, which is what makes the removal work.
        RunWhenHidden(() => _chatController.OnChannelsDataReceived -= viewModel.ExecuteUpdate);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(NEED_GO_TO_SHOP, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
        Subscribe(NEED_GO_TO_SETTINGS, () => RaiseAfterTransition(SHOW_SETTINGS_POPUP_VIEW));
        Subscribe(NEED_GO_TO_INVESTMENTS_SCREEN, GoToInvestments);
        Subscribe(TRY_TAKE_QUEST_REWARD, TakeQuestReward);
        Subscribe(SIDE_MENU_WAS_HIDDEN, CheckPopups);
        _raycastController.OnClick += OnCityClick;
        RunWhenHidden(() => _raycastController.OnClick -= OnCityClick);
        _channelsData.OnAnyChannelNewStatusChanged += UpdateChatBadge;
        RunWhenHidden(() => _channelsData.OnAnyChannelNewStatusChanged -= UpdateChatBadge);
        _inGameEventsStorage.OnInGameEventsUpdated += OnEventsUpdated;
        RunWhenHidden(() => _inGameEventsStorage.OnInGameEventsUpdated -= OnEventsUpdated);
        SubscribeToCrafts();
        // The event above only reports later changes, so the badge is set once by hand for
        // messages that are already waiting.
        UpdateChatBadge();

        // When nothing else is open over the town, opens a popup if a service has one to show.
        _mainScreenWaiter.AddWaitElement(
            MainScreenOrder.Prompts,
            element =>
            {
                _popupService.CheckAllServices();
                element.Free(); // The next element of the queue can run.
            },
            isNeedAutoRemove: true
        );
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        // Checks one frame later, because the closed popup may open another one, for example to confirm a payment.
        Clock.NextFrame(CheckPopups, this);
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        HideCraftTooltip();
        _questShortcutWidget.HideContent();
    }

    protected override void Frame()
    {
        // A null task fails the pattern below as well, so the widget is hidden and the rest of the
        // method can use the task without a null check.
        var task = _downloads.CurrentTask;
        bool isRunning = task is { IsRunning: true };
        _downloadWidget.SetActive(isRunning);
        if (!isRunning)
            return;

        // A task whose size is 0 counts as not started, which avoids a division by zero.
        float progress = task.TaskSize == 0 ? 0 : task.CurrentSize / task.TaskSize;
        _downloadWidgetProgress.FillAmount = progress;
        // The P1 format multiplies by 100 itself, so it needs the plain fraction: 0.256 is printed
        // as 25.6 with the percent sign of the culture.
        _downloadWidgetPercent.Text = progress.ToString("P1", Localization.Culture);
    }

    /// <summary>Opens the type of battle that the player fought last, or the list of all types.</summary>
    public void GoToBattle()
    {
        // The stored text is compared with the names of enum members. Renaming a member of
        // BattleType therefore changes what matches here, and a saved old name would then open the
        // list, as an unset or unknown value does.
        switch (Prefs.GetString(PlayerPrefsConst.LAST_ACTIVITY))
        {
            case nameof(BattleType.PVE) or nameof(BattleType.EVENT):
                _campaignStorage.SelectMissionByDefault(regionId: ""); // in the last region
                Raise(SHOW_MAP_SCREEN_NODE);
                break;
            case nameof(BattleType.TOWER):
                Raise(SHOW_TOWER_SCREEN_NODE);
                break;
            default:
                Raise(SHOW_ACTIVITIES_SCREEN_NODE);
                break;
        }
    }

    void GoToInvestments()
    {
        // Without clan data or without this tab, the selection stays as it is and the clan screen
        // still opens. If several tabs have the ID, the last one is selected.
        if (_tabStorage.ClansData?.Categories.FindLast(tab => tab.Config?.ID == InvestmentsTab) is { } tab)
            _tabStorage.ClansData.SelectedCategory = tab;
        Raise(SHOW_CLAN_SCREEN_VIEW);
    }

    /// <summary>
    /// The parameter matches the signature of the channel event, and its default lets
    /// ShowAnimationStart call the method directly. The number comes from the total over the
    /// channels, not from the state passed in.
    /// </summary>
    void UpdateChatBadge(NewMessagesState state = default)
    {
        _chatBadgeObject.SetActive(_channelsData.TotalNewMessagesCount > 0);
        _newMessagesCount.Text = $"{_channelsData.TotalNewMessagesCount}";
    }

    void OnEventsUpdated(List<BaseInGameEvent> events) => CheckPopups();

    /// <summary>
    /// Runs after the side menu closes, after a transition and when in-game events are updated. If
    /// the main screen is busy, the check is dropped and not queued, so a later call has to make up
    /// for it.
    /// </summary>
    void CheckPopups()
    {
        if (_mainScreenWaiter.IsMainScreenFree)
            _popupService.CheckAllServices();
    }

    void OnCityClick(RaycastObj hit)
    {
        // A tap that hits nothing, or an object without a house among its parents, gives null here
        // and is ignored.
        var view = hit?.transform.Object.GetComponentInParent<CityHouseView>();
        if (view == null)
            return;

        // The dictionary is keyed by house type, so the view has to be searched among the values.
        // If none matches, FirstOrDefault returns an empty pair whose key is null, and the tap is
        // ignored.
        string houseType = _cityView.CreatedHouses.FirstOrDefault(house => house.Value.BuildingScript == view).Key;
        if (houseType != null)
            _cityController.ClickHouseByType(houseType);
    }
}
