/*
 * Waits for the message that the hint has been shown, moves the hint from its scene to the windows
 * of the GlobalCanvas, and fires. When the hint has been hidden, PutBack returns it.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Fires when a hint is shown, and moves it above everything else, so that the player can answer it.</summary>
[Unused]
public sealed class SetDialogScreenToMasterCanvasTrigger : TutorialTrigger
{
    const string DIALOG_SCREEN = "DialogHintPopupView";
    const int Order = 10;

    SpecialReactiveProperty<GlobalCanvas> _globalCanvas;

    [Inject]
    void Construct(SpecialReactiveProperty<GlobalCanvas> globalCanvas) => _globalCanvas = globalCanvas;

    protected override void Subscribe() => Channel.AddHandler<ViewShowMessage>(OnViewShow);

    protected override void Unsubscribe() => Channel.RemoveHandler<ViewShowMessage>(OnViewShow);

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        if (View.Find(DIALOG_SCREEN) is { IsActiveAndEnabled: true })
            Fire();
    }

    void OnViewShow(ViewShowMessage message)
    {
        if (!IsWaiting || message.isStarted || message.View.ViewName != DIALOG_SCREEN)
            return;
        // Moved before Fire, so that the next steps of the script find the hint in its new place.
        MoveToGlobalCanvas(message.View);
        Fire();
    }

    void MoveToGlobalCanvas(View view)
    {
        var window = view.Transform;
        var home = view.Transform.Parent;
        var parent = _globalCanvas.Value.WindowsParent;
        // If the hint is shown again before it was put back, it is already here. Going on would
        // record this parent as its home and add a second PutBack.
        if (home == parent)
            return;

        window.SetParent(parent, keepWorld: false);
        // Fits the hint to its new parent, since keepWorld is false: scale 1, no offset and the
        // parent's size, such as 1920 by 1080.
        window.LocalScale = Vector3.One;
        view.Object.Rect.AnchoredPosition = Vector2.Zero;
        view.Object.Rect.SetSize(parent.Object.Rect.Size);

        var canvas = view.GetComponent<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = DepthLevels.Overlay.SortingLayer();
        canvas.Order = Order;
        view.HideFinished += PutBack;

        // Returns the hint to its own scene. Otherwise it would remain after that scene has been closed.
        void PutBack()
        {
            // Each move adds a new handler, so this one must go after a single use.
            view.HideFinished -= PutBack;
            if (home.IsAlive)
                window.SetParent(home, keepWorld: false);
            else
                view.Object.Destroy();
        }
    }
}
