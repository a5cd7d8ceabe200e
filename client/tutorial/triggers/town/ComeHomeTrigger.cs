namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Leads the player back to the streets from wherever he is, and waits until he is there. A battle and its result he leaves by himself.</summary>
public sealed class ComeHomeTrigger : TutorialTrigger
{
    /// <summary>Whoever is here may stay.</summary>
    [Names(NamesAttribute.View)] ValueInput<string> Except;
    UIMessenger _uiMessenger;
    SceneManager _sceneManager;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;

    [Inject]
    void Construct(UIMessenger uiMessenger, SceneManager sceneManager, SpecialReactiveProperty<SceneCanvas> sceneCanvas) =>
        (_uiMessenger, _sceneManager, _sceneCanvas) = (uiMessenger, sceneManager, sceneCanvas);

    protected override void Definition()
    {
        base.Definition();
        Except = ValueInput(nameof(Except), "");
    }

    protected override void Subscribe() => Channel.Add<EnterNodeMessage>(OnEnterNode);
    protected override void Unsubscribe() => Channel.Remove<EnterNodeMessage>(OnEnterNode);

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        if (_sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage() is { } message) OnEnterNode(message);
    }

    void OnEnterNode(EnterNodeMessage message)
    {
        if (!_isExecuted || message is not { isStarted: false, Node: { } node }) return;
        if (node.Name == "TownScreenNode" || node.UsedViews.Exists(view => view.Name == _flow.GetValue(Except))) Fire();
        // After a battle the map is shown before there is a town again.
        else if (!_sceneManager.IsUIGraphInBattleMode) Send(GO_TO_HOME_SCREEN);
        else if (node.Name == "MapScreenNode") Send(MAP_CLOSE);
    }

    /// <summary>A change of screens cannot begin while another ends.</summary>
    void Send(string message) => Clock.Next(() => _uiMessenger.RaiseEvent(new UIMessage(message)));
}
