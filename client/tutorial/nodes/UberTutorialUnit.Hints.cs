namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>What a tutorial shows: one thing at a time, on a named place in a window.</summary>
public abstract partial class UberTutorialUnit
{
    /// <summary>The hint that comes in the next frame; a new one takes its place.</summary>
    IDisposable _nextFrameUnit;

    /// <summary>Frames a place.</summary>
    protected void SelectObject(string viewName, string objectName, TutorialObject.SelectorType selectorType, bool isShowBlocker) =>
        ShowNext(viewName, objectName, (overlay, place) =>
        {
            if (!isShowBlocker) overlay.RemoveBlocker();
            if (place) overlay.SetSelector(selectorType, place, Vector2.Zero, "", isShowBlocker, isShowBlocker,
                TutorialBubble.BubblePosition.RightDown, false, GetType().Name);
        });

    /// <summary>Taps on the frame will press this button.</summary>
    protected void AddWaitingButton(string viewName, string objectName)
    {
        int turn = _turn;
        Clock.Next(() =>
        {
            if (turn == _turn && Find(viewName, objectName)?.Get<Button>() is { } button) _tutorialObject.Value.OrNull()?.AddWaitingButton(button);
        });
    }

    protected void HideHighlight()
    {
        if (_tutorialObject?.Value.OrNull() is { } overlay)
        {
            overlay.HideSelector(false, GetType().Name);
            overlay.HandPointer.StopHandAnimation(GetType().Name);
        }
        _nextFrameUnit?.Dispose();
    }

    protected void ShowClickHand(string viewName, string objectName, float interval, float angle) =>
        ShowClickHand(viewName, objectName, interval, Vector2.Zero, angle, false, null);

    /// <summary>Lets the hand tap on a place.</summary>
    /// <param name="ignoredObjects">With the blocker, only objects of these names can be pressed.</param>
    protected void ShowClickHand(
        string viewName, string objectName, float interval, Vector2 offset, float angle, bool setBlocker, List<string> ignoredObjects) =>
        ShowNext(viewName, objectName, (overlay, place) =>
        {
            if (setBlocker) overlay.SetBlocker(TutorialObject.BlockerType.General, ignoredObjects);
            else overlay.RemoveBlocker();
            if (!place) return;
            overlay.HandPointer.SetMoveObject(place);
            overlay.HandPointer.PlayClickAnimation(true, interval, GetType().Name, offset, angle);
        });

    /// <summary>Points at the cross that closes a screen.</summary>
    protected virtual void ShowCrossHighlight() => ShowClickHand("CrossView", "CloseButton", 3, 315);

    /// <summary>Calls back when the window has such a place, unless the tutorial has ended by then.</summary>
    protected void WaitObject(string viewName, string objectName, Action onFound)
    {
        int turn = _turn;
        _transformsController.WaitTransform(new() { ViewName = viewName, ObjectName = objectName }, _ =>
        {
            if (turn == _turn) onFound();
        });
    }

    void ShowNext(string viewName, string objectName, Action<TutorialObject, SceneObject> show)
    {
        _nextFrameUnit?.Dispose();
        _nextFrameUnit = Clock.Next(() =>
        {
            if (_tutorialObject.Value.OrNull() is not { } overlay) return;
            var place = Find(viewName, objectName);
            overlay.Activate(false);
            show(overlay, place);
        });
    }

    SceneObject Find(string viewName, string objectName) =>
        _transformsController.GetTransform(new() { ViewName = viewName, ObjectName = objectName }).OrNull()?.Object;
}
