namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.UI;

/// <summary>
/// A whole tutorial in one step. The script continues immediately, while the tutorial follows the player through
/// screens and quests and points at what to press next.
/// </summary>
/// <remarks>
/// Its hints and its blocker end with the script, or earlier if the tutorial calls Dispose itself. If it calls
/// RaiseCompleteSignal, its quest is completed, which ends the script, too. The other parts of this class show the
/// hints, and hide them while the server answers.
/// </remarks>
public abstract partial class UberTutorialUnit : TutorialUnit
{
    // The names of screens in the navigation graph.
    protected const string TownNode = "TownScreenNode";
    protected const string CraftNode = "CraftScreenNode";
    protected const string TradeNode = "ItemRequestScreenNode";
    protected const string QuestsNode = "QuestScreenNode";
    protected const string BarracksNode = "BarracksScreenNode";
    protected const string ProfileNode = "ProfileScreenView";
    protected const string MapNode = "MapScreenNode";
    protected const string ActivitiesNode = "ActivitiesScreenNode";
    protected const string PlacingNode = "PreBattleScreen";

    protected SpecialReactiveProperty<TutorialObject> _tutorialObject;
    protected TransformsController _transformsController;
    protected UIMessenger _uiMessenger;
    protected SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    protected CacheDataController _cacheDataController;
    protected CampaignStorage _campaignStorage;
    protected GameMessenger _gameMessenger;
    protected MainScreenWaiter _mainScreenWaiter;
    protected QuestData _questData;
    protected DialogController _dialogController;
    protected QuestController _questController;
    TutorialController _tutorialController;

    /// <summary>The id of the quest's template.</summary>
    protected string _questId = "";

    /// <summary>Counts how often the tutorial has ended, so that callbacks from an old run are ignored.</summary>
    int _runNumber;

    [Inject]
    void Construct(
        SpecialReactiveProperty<TutorialObject> tutorialObject,
        TransformsController transformsController,
        UIMessenger uiMessenger,
        SpecialReactiveProperty<SceneCanvas> sceneCanvas,
        CacheDataController cacheDataController,
        CampaignStorage campaignStorage,
        GameMessenger gameMessenger,
        MainScreenWaiter mainScreenWaiter,
        QuestData questData,
        DialogController dialogController,
        QuestController questController,
        TutorialController tutorialController
    )
    {
        _tutorialObject = tutorialObject;
        _transformsController = transformsController;
        _uiMessenger = uiMessenger;
        _sceneCanvas = sceneCanvas;
        _cacheDataController = cacheDataController;
        _campaignStorage = campaignStorage;
        _gameMessenger = gameMessenger;
        _mainScreenWaiter = mainScreenWaiter;
        _questData = questData;
        _dialogController = dialogController;
        _questController = questController;
        _tutorialController = tutorialController;
    }

    public void SetQuestId(string questId) => _questId = questId;

    /// <summary>
    /// Whether the script has reached this step. It also disposes of steps that it has never reached.
    /// </summary>
    protected bool HasStarted { get; private set; }

    /// <summary>Ends the tutorial. It can be entered again.</summary>
    public override void Dispose()
    {
        base.Dispose();
        if (!HasStarted)
            return;

        _runNumber++; // Cancels the callbacks of this run.
        Unsubscribe();
        StopReplyTimeout();
        HideHighlight();
        if (_hasBlocker)
            RemoveBlocker();
    }

    protected override void InnerAction()
    {
        HasStarted = true;
        Subscribe();
        HandleCurrentScreen();
    }

    /// <summary>Handles the screen that is already open when the tutorial starts or continues.</summary>
    void HandleCurrentScreen()
    {
        var message = _sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage();
        if (message?.Node != null)
            OnEnterNodeMessageReceive(message);
    }

    protected virtual void Subscribe()
    {
        _questData.OnUpdate += _questData_OnUpdate;
        Channel.AddHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);
        _gameMessenger.Subscribe<RequestToServerSignal>(OnRequestToServer);
        _gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    /// <summary>Removes all event handlers. Only called if the tutorial has started.</summary>
    protected virtual void Unsubscribe()
    {
        _questData.OnUpdate -= _questData_OnUpdate;
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);
        _gameMessenger.Unsubscribe<RequestToServerSignal>(OnRequestToServer);
        _gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    /// <summary>Called twice for each screen: when it starts to open, and when it is completely visible.</summary>
    protected virtual void OnEnterNodeMessageReceive(EnterNodeMessage message) { }

    protected virtual void _questData_OnUpdate() { }

    /// <summary>Takes the quest's reward and ends the script. Despite the method's name, raises no signal.</summary>
    protected void RaiseCompleteSignal()
    {
        var quest = _questData.GetQuest(_questId);
        if (quest == null)
            return; // The script has already ended: a quest only disappears after its reward was taken.

        // TakeQuestReward also reports to the server that the quest is completed. If that is lost with the connection,
        // the TutorialController repeats the report of all quests that are marked here.
        _tutorialController.MarkReported(quest.Id);
        _questController.TakeQuestReward(questUid: quest.Id, questId: quest.QuestId, onComplete: null);

        // The script runs on an object with its name. This tutorial ends with it.
        if (!string.IsNullOrEmpty(quest.VisualScript))
            SceneObject.Find(quest.VisualScript)?.Destroy();
    }
}
