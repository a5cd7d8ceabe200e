namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Net;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A shortcut that does not belong to an event. It is shown when its own rule allows it.</summary>
public sealed class StaticShortcut : IComparable<StaticShortcut>
{
    [Authored("shows")]
    public SceneObject VisualParent;

    [Authored("rule")]
    public AbstractShortcutLogicComponent LogicComponent;

    [Authored("order")]
    public int SortOrder;

    public int CompareTo(StaticShortcut other) => SortOrder.CompareTo(other.SortOrder);
}

/// <summary>
/// Shows static shortcuts if the events have fewer than four, which is the maximum number of shortcuts in all.
/// </summary>
public sealed class ShortcutVisibilityWidget : SubscribedToSubDataComponent
{
    const int MaxShown = 4;

    [Authored("shortcuts")]
    List<StaticShortcut> StaticShortcuts = [];

    InGameEventsStorage _inGameEventStorage;
    PlayerPublicDataController _playerPublicDataController;
    UIMessenger _uiMessenger;
    bool _isCheckStarted;

    [Inject]
    void Construct(
        InGameEventsStorage inGameEventsStorage,
        PlayerPublicDataController playerPublicDataController,
        UIMessenger uiMessenger
    )
    {
        _inGameEventStorage = inGameEventsStorage;
        _playerPublicDataController = playerPublicDataController;
        _uiMessenger = uiMessenger;
    }

    protected override void Created()
    {
        StaticShortcuts.Sort(); // By SortOrder.
        _playerPublicDataController.SubscribeOnPlayerDataUpdate(_playerPublicDataController.OwnPlayerId, UpdateData);
        Device.FocusChanged += FocusChanged;
        base.Created();
    }

    protected override void Destroyed()
    {
        Device.FocusChanged -= FocusChanged;
        _playerPublicDataController?.UnsubscribeOnPlayerDataUpdate(_playerPublicDataController.OwnPlayerId, UpdateData);
        base.Destroyed();
    }

    public override void UpdateData() => CheckStaticShortcutVisibility(_inGameEventStorage.EventsWithShortcut);

    void CheckStaticShortcutVisibility(List<BaseInGameEvent> events)
    {
        int shown = events.Count;
        foreach (var shortcut in StaticShortcuts)
        {
            bool isShown = shown < MaxShown && shortcut.LogicComponent.IsShortcutCanBeShowed();
            shortcut.VisualParent.SetActive(isShown);
            if (isShown)
                shown++;
        }
    }

    /// <summary>
    /// Updates the shortcuts two seconds after the player returns to the game, because he may have changed something
    /// elsewhere, such as allowing notifications.
    /// </summary>
    void FocusChanged(bool hasFocus)
    {
        if (!hasFocus || _isCheckStarted)
            return;
        _isCheckStarted = true;
        _uiMessenger.Raise(STATIC_SHORTCUT_VISIBILITY_CHECK);
        Clock.After(
            2,
            () =>
            {
                UpdateData();
                _uiMessenger.Raise(STATIC_SHORTCUT_UPDATED);
                _isCheckStarted = false;
            },
            this
        );
    }
}
