namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>What a tutorial shows: one thing at a time, on a named place in a window.</summary>
public abstract partial class UberTutorialUnit
{
    protected const string Cross = "CrossView";
    protected const string OwnCross = "close";

    /// <summary>The hint that comes in the next frame; a new one takes its place.</summary>
    IDisposable _nextFrameUnit;

    /// <summary>
    /// Counts the hints: one that still waits for its place is over when another has come or it was hidden.
    /// </summary>
    int _hint;

    /// <summary>What holds off the player's taps goes with whoever has put it there.</summary>
    bool _hasBlocker;

    /// <summary>Frames a place.</summary>
    protected void SelectObject(
        string viewName,
        string objectName,
        TutorialObject.SelectorType selectorType,
        bool isShowBlocker
    ) =>
        ShowNext(
            viewName,
            objectName,
            (overlay, place) =>
            {
                _hasBlocker = isShowBlocker;
                if (!isShowBlocker)
                    overlay.RemoveBlocker();
                if (place)
                    overlay.SetSelector(
                        selectorType,
                        place,
                        Vector2.Zero,
                        "",
                        isShowBlocker,
                        isShowBlocker,
                        TutorialBubble.BubblePosition.RightDown,
                        false,
                        GetType().Name
                    );
            }
        );

    /// <summary>Taps on the frame will press this button.</summary>
    protected void AddWaitingButton(string viewName, string objectName)
    {
        int turn = _turn;
        Clock.Next(() =>
        {
            if (turn == _turn && Find(viewName, objectName)?.Get<Button>() is { } button)
                _tutorialObject.Value.OrNull()?.AddWaitingButton(button);
        });
    }

    protected void BlockAllBut(List<string> ignoredObjects)
    {
        _hasBlocker = true;
        _tutorialObject.Value.OrNull()?.SetBlocker(TutorialObject.BlockerType.General, ignoredObjects);
    }

    protected void RemoveBlocker()
    {
        _hasBlocker = false;
        _tutorialObject.Value.OrNull()?.RemoveBlocker();
    }

    protected void HideHighlight()
    {
        _hint++;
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
        string viewName,
        string objectName,
        float interval,
        Vector2 offset,
        float angle,
        bool setBlocker,
        List<string> ignoredObjects
    ) =>
        ShowNext(
            viewName,
            objectName,
            (overlay, place) =>
            {
                if (setBlocker)
                    BlockAllBut(ignoredObjects);
                else
                    RemoveBlocker();
                if (!place)
                    return;
                overlay.HandPointer.SetMoveObject(place);
                overlay.HandPointer.PlayClickAnimation(true, interval, GetType().Name, offset, angle);
            }
        );

    /// <summary>Points at the cross that closes a screen.</summary>
    protected virtual void ShowCrossHighlight() => ShowClickHand(Cross, "CloseButton", 3, 315);

    /// <summary>
    /// Calls back when the window has such a place, unless something else is shown by then or the tutorial has ended.
    /// </summary>
    protected void WaitObject(string viewName, string objectName, Action onFound)
    {
        int hint = ++_hint;
        _nextFrameUnit?.Dispose();
        _transformsController.WaitTransform(
            new() { ViewName = viewName, ObjectName = objectName },
            _ =>
            {
                if (hint == _hint)
                    onFound();
            }
        );
    }

    void ShowNext(string viewName, string objectName, Action<TutorialObject, SceneObject> show)
    {
        _hint++;
        _nextFrameUnit?.Dispose();
        if (_patience != null)
            return;
        _nextFrameUnit = Clock.Next(() =>
        {
            if (_tutorialObject.Value.OrNull() is not { } overlay)
                return;
            var place = Find(viewName, objectName);
            overlay.Activate(false);
            show(overlay, place);
        });
    }

    protected SceneObject Find(string viewName, string objectName) =>
        viewName == Cross && View.Find(Cross) is not { IsHidden: false }
            ? FindOwnCross()
            : _transformsController
                .GetTransform(new() { ViewName = viewName, ObjectName = objectName })
                .OrNull()
                ?.Object;

    /// <summary>A screen without the common cross in the corner has one on its frame.</summary>
    SceneObject FindOwnCross() =>
        _sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node.UsedViews is [var window, ..]
            ? _transformsController.GetView(window.Name).OrNull()?.Object.FindBelow(OwnCross)
            : null;
}
