namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.ProfileWindow;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Guides the player through a craft: from the town to the recipe, through the forge or the waiting time, and back to
/// collect the item. If IsHard is set, he can press nothing else.
/// </summary>
public class BaseCratTutorial : UberTutorialUnit
{
    /// <summary>The window with the buttons over the town.</summary>
    const string City = "CityScreenView";

    /// <summary>The object's name in the templates of both buttons that start a craft.</summary>
    const string StartButton = "Shadow";

    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> RecipeTemplate;

    /// <summary>The item that the recipe makes. The tutorial ends when the player has collected it.</summary>
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> CraftId;
    ValueInput<bool> IsHard;
    ArtifactsStorage _artifactsStorage;
    CraftSlotHandler _craftSlotHandler;
    RemoteCommunication _remoteCommunication;
    IDisposable _nextUpdate;
    bool _isSpeedUpTooltipShowed;
    bool _isMainScreenOpened;
    bool _isCraftScreenOpened;
    bool _isMiniGameEnded;

    [Inject]
    void Construct(
        ArtifactsStorage artifactsStorage,
        CraftSlotHandler craftSlotHandler,
        RemoteCommunication remoteCommunication
    )
    {
        _artifactsStorage = artifactsStorage;
        _craftSlotHandler = craftSlotHandler;
        _remoteCommunication = remoteCommunication;
    }

    protected override RemoteEventName[] _requestsOfSteps =>
        [RemoteEventName.craft_start, RemoteEventName.craft_speed_up, RemoteEventName.craft_collect];

    protected override void Definition()
    {
        base.Definition();
        RecipeTemplate = ValueInput<string>(nameof(RecipeTemplate));
        CraftId = ValueInput(nameof(CraftId), "");
        IsHard = ValueInput(nameof(IsHard), true);
    }

    protected override void Subscribe()
    {
        base.Subscribe();
        _craftSlotHandler.OnUpdated += UpdateState;
        _uiMessenger.Subscribe(SPEED_UP_TOOLTIP_SHOWED, OnTooltipShowed);
        _uiMessenger.Subscribe(SPEED_UP_TOOLTIP_HIDDED, OnTooltipHidded);
        _uiMessenger.Subscribe(CRAFT_SELECT_BUILDING_TAB, OnTabSelected);
        _gameMessenger.Subscribe<MiniGameStartEvent>(OnMiniGameStart);
        _gameMessenger.Subscribe<MiniGameCancelEvent>(OnMiniGameCancel);
        _gameMessenger.Subscribe<MiniGameCompleteEvent>(OnMiniGameComplete);
        _gameMessenger.Subscribe<CraftReceivedCompleteSignal>(OnCraftReceived);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _nextUpdate?.Dispose();
        _craftSlotHandler.OnUpdated -= UpdateState;
        _uiMessenger.Unsubscribe(SPEED_UP_TOOLTIP_SHOWED, OnTooltipShowed);
        _uiMessenger.Unsubscribe(SPEED_UP_TOOLTIP_HIDDED, OnTooltipHidded);
        _uiMessenger.Unsubscribe(CRAFT_SELECT_BUILDING_TAB, OnTabSelected);
        _gameMessenger.Unsubscribe<MiniGameStartEvent>(OnMiniGameStart);
        _gameMessenger.Unsubscribe<MiniGameCancelEvent>(OnMiniGameCancel);
        _gameMessenger.Unsubscribe<MiniGameCompleteEvent>(OnMiniGameComplete);
        _gameMessenger.Unsubscribe<CraftReceivedCompleteSignal>(OnCraftReceived);
    }

    // ---- events ----

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;

        bool isOpening = message.isStarted;
        _isMainScreenOpened = !isOpening && message.Node.Name == TownNode;
        _isCraftScreenOpened = !isOpening && message.Node.Name == CraftNode;
        if (_isMainScreenOpened || _isCraftScreenOpened)
        {
            UpdateState();
            return;
        }

        HideHighlight();
        // Allows all taps again, because the player must be able to answer a popup, such as one that asks for rubies.
        if (!isOpening)
            RemoveBlocker();
    }

    void OnTooltipShowed(UIMessage message) => SetTooltip(isShowed: true);

    void OnTooltipHidded(UIMessage message) => SetTooltip(isShowed: false);

    // Updates the hint one frame later, because the list of recipes changes only then.
    void OnTabSelected(UIMessage message)
    {
        _nextUpdate?.Dispose();
        _nextUpdate = Clock.NextFrame(UpdateState);
    }

    void SetTooltip(bool isShowed)
    {
        _isSpeedUpTooltipShowed = isShowed;
        UpdateState();
    }

    // Removes the blocker, because the forge shows its own hints.
    void OnMiniGameStart(MiniGameStartEvent signal) => RemoveBlocker();

    void OnMiniGameCancel(MiniGameCancelEvent signal)
    {
        if (signal.isCraftStarted)
            return;

        // The player has left the forge. The server offers him the same item again.
        BlockEverything();
        _remoteCommunication.InvokeEvent(
            RemoteEventName.add_minigame_request_hard_tutor,
            new AddMiniGameRequestHardTutorModel { RecipeTemplateId = signal.TemplateId }
        );
    }

    void OnMiniGameComplete(MiniGameCompleteEvent signal)
    {
        _isMiniGameEnded = true; // The player has nothing left to do until the script ends.
        BlockEverything();
    }

    /// <summary>
    /// Blocks all buttons until the next hint, or until the script ends, even if IsHard is not set. If neither happens,
    /// the player's first tap only removes the blocker.
    /// </summary>
    void BlockEverything() => BlockAllExcept([]);

    void OnCraftReceived(CraftReceivedCompleteSignal signal)
    {
        if (IsTriggered(signal.ItemTemplateId))
            Dispose(); // Only ends the hints. The script has its own trigger for the end of the quest.
    }

    bool IsTriggered(string itemTemplateId)
    {
        // Gear has the same base id in all rarities. Other items only have their own id.
        string craftId = _flow.GetValue(CraftId);
        string baseId = _artifactsStorage.GetArtifact(itemTemplateId)?.BaseId;
        return craftId == baseId || craftId == itemTemplateId;
    }

    // ---- hints ----

    void UpdateState()
    {
        if (_isMiniGameEnded)
            return;

        string recipe = _flow.GetValue(RecipeTemplate);
        var slot = _craftSlotHandler.GetCraftSlotByRecipeTemplate(recipe);
        if (_isMainScreenOpened)
        {
            if (slot == null)
                Point(City, "craft_button", angle: 180, "OpenCraftButton");
            else if (_isSpeedUpTooltipShowed)
                Point(City, "instant_craft_button", offset: new(100, 0), angle: 90, "InstantCraftButton");
            else
                Point(City, "slot_" + slot.CraftUid, angle: 180, "TakeCraftButton", "ShowSpeedUpButton");
        }
        else if (_isCraftScreenOpened)
        {
            if (slot != null)
                ShowCrossHighlight();
            else
                ShowRecipe("recipes_" + recipe);
        }
    }

    // The hand comes from the left, because the text above the button explains the recipe.
    void ShowRecipe(string name)
    {
        HideHighlight();
        WaitForObject(
            "CraftScreenView",
            name,
            () => Point("CraftScreenView", name, offset: new(-200, 0), angle: 270, StartButton)
        );
    }

    protected override void ShowCrossHighlight() =>
        Point(CloseButtonView, "CloseButton", angle: 315, "CloseButtonObject", OwnCloseButton);

    void Point(string view, string place, float angle, params List<string> allowedObjects) =>
        Point(view, place, default, angle, allowedObjects);

    /// <param name="place">The name under which the window's template offers the object.</param>
    /// <param name="allowedObjects">The objects' own names. Only these can still be pressed if IsHard is set.</param>
    void Point(string view, string place, Vector2 offset, float angle, params List<string> allowedObjects) =>
        ShowClickHand(view, place, TapInterval, offset, angle, setBlocker: _flow.GetValue(IsHard), allowedObjects);
}
