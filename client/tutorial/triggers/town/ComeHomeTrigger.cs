namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Takes the player back to the town, and fires when he is there. It does not interrupt battles.</summary>
public sealed class ComeHomeTrigger : TutorialTrigger
{
    /// <summary>Seconds for the clouds to disappear and a waiting reward to open, before the trigger fires.</summary>
    const float Pause = 0.8f;

    /// <summary>A window where the player can stay. If it is open, the trigger fires there.</summary>
    [RefersTo(RefersToAttribute.View)]
    ValueInput<string> Except;
    IDisposable _arrivalSubscription;
    UIMessenger _uiMessenger;
    SceneManager _sceneManager;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;

    [Inject]
    void Construct(UIMessenger uiMessenger, SceneManager sceneManager, SpecialReactiveProperty<SceneCanvas> sceneCanvas)
    {
        _uiMessenger = uiMessenger;
        _sceneManager = sceneManager;
        _sceneCanvas = sceneCanvas;
    }

    protected override void Definition()
    {
        base.Definition();
        Except = ValueInput(nameof(Except), "");
    }

    protected override void Subscribe() => Channel.AddHandler<EnterNodeMessage>(OnEnterNode);

    protected override void Unsubscribe()
    {
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);
        _arrivalSubscription?.Dispose();
    }

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        var message = _sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage();
        if (message != null)
            OnEnterNode(message); // Handles the screen that is already open.
    }

    void OnEnterNode(EnterNodeMessage message)
    {
        _arrivalSubscription?.Dispose();
        bool isScreenOpen = message is { isStarted: false, Node: not null };
        if (!IsWaiting || !isScreenOpen)
            return;

        var node = message.Node;
        if (node.UsedViews.Exists(view => view.Name == _flow.GetValue(Except)))
        {
            Fire();
        }
        else if (node.Name == "TownScreenNode")
        {
            _arrivalSubscription = Clock.Every(Pause, OnArrived, unscaled: true);
        }
        else if (node.Name is "PlayerLevelUpPopupNode" or "ForceRegistrationPopupNode" or "BattleLoadingNode")
        {
            // Waits until the player has closed these. A request to register, for example, would appear again if it
            // were closed by the tutorial.
            return;
        }
        else if (!_sceneManager.IsUIGraphInBattleMode)
        {
            // After a battle, the map is shown before the town is loaded.
            Send(GO_TO_HOME_SCREEN);
        }
        else if (node.Name == "MapScreenNode")
        {
            Send(MAP_CLOSE);
        }
    }

    /// <summary>
    /// Fires unless the clouds still cover the UI, because the player could not answer a dialogue below them. On a slow
    /// device, this can take longer than the pause.
    /// </summary>
    void OnArrived()
    {
        bool isCovered = _sceneCanvas.Value.OrNull()?.GetComponent<CanvasGroup>() is { Alpha: < 1 };
        if (!isCovered)
            Fire();
    }

    /// <summary>Waits a frame, because a screen change cannot start before the previous one has ended.</summary>
    void Send(string message) => Clock.NextFrame(() => _uiMessenger.Raise(message));
}
