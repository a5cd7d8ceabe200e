/*
 * Fires on the UI message MergeModeChanged without reading its content, which is why both
 * directions count.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Fires when the craft screen has switched to merging, or back.</summary>
[Unused]
public sealed class MergeOpenedTrigger : TutorialTrigger
{
    /// <summary>
    /// Subscribing and unsubscribing must use the same name, or the handler would stay registered.
    /// </summary>
    const string MergeModeChanged = "MergeModeChanged";

    UIMessenger _uiMessenger;

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    protected override void Subscribe() => _uiMessenger.Subscribe(MergeModeChanged, OnMergeModeChanged);

    protected override void Unsubscribe() => _uiMessenger.Unsubscribe(MergeModeChanged, OnMergeModeChanged);

    void OnMergeModeChanged(UIMessage message) => Fire();
}
