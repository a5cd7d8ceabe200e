/*
 * Fires when a node that uses the named view has been entered or, with checkOpenScreen, at once if
 * that view is already active. Subscribe reads the name that both checks use.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Fires when a screen with this window opens. With checkOpenScreen, it may be open already.</summary>
public sealed class ScreenOpenTrigger : TutorialTrigger
{
    [RefersTo(RefersToAttribute.View)]
    ValueInput<string> screenName;
    ValueInput<bool> checkOpenScreen;
    string _screenName;

    protected override void Definition()
    {
        base.Definition();
        screenName = ValueInput(nameof(screenName), "");
        checkOpenScreen = ValueInput(nameof(checkOpenScreen), false);
    }

    /// <summary>
    /// Must run before the check in OnEnter, which would otherwise search for an old or missing
    /// name.
    /// </summary>
    protected override void Subscribe()
    {
        _screenName = _flow.GetValue(screenName);
        Channel.AddHandler<EnterNodeMessage>(OnEnterNode);
    }

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        if (flow.GetValue(checkOpenScreen) && View.Find(_screenName) is { IsActiveAndEnabled: true })
            Fire();
    }

    protected override void Unsubscribe() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);

    /// <summary>
    /// Ignores the message with isStarted set. One match is enough: a node with the views "A" and
    /// "B" fires for either name.
    /// </summary>
    void OnEnterNode(EnterNodeMessage message)
    {
        if (IsWaiting && !message.isStarted && message.Node.UsedViews.Exists(view => view.Name == _screenName))
            Fire();
    }
}
