namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Leads the player back to the streets from wherever he is, and waits until he is there. A battle and its result he
/// leaves by himself.
/// </summary>
public sealed class ComeHomeTrigger : TutorialTrigger
{
    /// <summary>
    /// Seconds between the arrival in the town and the trigger: the clouds go, and a reward that has waited opens
    /// first.
    /// </summary>
    const float Pause = 0.8f;

    /// <summary>A window at which the player may stay instead of being led home.</summary>
    [Names(NamesAttribute.View)]
    ValueInput<string> Except;
    IDisposable _arrival;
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

    protected override void Subscribe() => Channel.Add<EnterNodeMessage>(OnEnterNode);

    protected override void Unsubscribe()
    {
        Channel.Remove<EnterNodeMessage>(OnEnterNode);
        _arrival?.Dispose();
    }

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        if (_sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage() is { } message)
            OnEnterNode(message);
    }

    void OnEnterNode(EnterNodeMessage message)
    {
        _arrival?.Dispose();
        if (!_isExecuted || message is not { isStarted: false, Node: { } node })
            return;
        if (node.UsedViews.Exists(view => view.Name == _flow.GetValue(Except)))
        {
            Fire();
        }
        else if (node.Name == "TownScreenNode")
        {
            _arrival = Clock.Every(Pause, Arrive, unscaled: true);
        }
        else if (node.Name is "PlayerLevelUpPopupNode" or "ForceRegistrationPopupNode" or "BattleLoadingNode")
        {
            // These have to end by themselves; a demand to register, for instance, would come again at once if it were
            // sent away.
            return;
        }
        else if (!_sceneManager.IsUIGraphInBattleMode)
        {
            // After a battle the map is shown before there is a town again.
            Send(GO_TO_HOME_SCREEN);
        }
        else if (node.Name == "MapScreenNode")
        {
            Send(MAP_CLOSE);
        }
    }

    /// <summary>
    /// On a slow machine the pause may be over before the clouds are: a dialogue would open under them, where nobody
    /// can answer.
    /// </summary>
    void Arrive()
    {
        if (_sceneCanvas.Value.OrNull()?.Get<CanvasGroup>() is not { Alpha: < 1 })
            Fire();
    }

    /// <summary>A change of screens cannot begin while another ends.</summary>
    void Send(string message) => Clock.Next(() => _uiMessenger.Raise(message));
}
