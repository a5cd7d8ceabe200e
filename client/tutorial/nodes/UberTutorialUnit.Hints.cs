namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>The hints of a tutorial. Only one is shown at a time, at a named object in a window.</summary>
public abstract partial class UberTutorialUnit
{
    protected const string CloseButtonView = "CrossView";
    protected const string OwnCloseButton = "close";

    /// <summary>The hint that appears in the next frame. A new hint replaces it.</summary>
    IDisposable _nextFrameUnit;

    /// <summary>
    /// The number of the current hint. If it changes, a hint that still waits for its object is cancelled.
    /// </summary>
    int _hintNumber;

    /// <summary>Whether this tutorial has blocked the screen, and must remove the blocker when it ends.</summary>
    bool _hasBlocker;

    /// <summary>Shows a frame around a named object.</summary>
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

    /// <summary>Sets the button that is pressed when the player taps on the frame.</summary>
    protected void AddWaitingButton(string viewName, string objectName)
    {
        int turn = _runNumber;
        Clock.NextFrame(() =>
        {
            if (turn == _runNumber && Find(viewName, objectName)?.GetComponent<Button>() is { } button)
                _tutorialObject.Value.OrNull()?.AddWaitingButton(button);
        });
    }

    protected void BlockAllExcept(List<string> ignoredObjects)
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
        _hintNumber++;
        if (_tutorialObject?.Value.OrNull() is { } overlay)
        {
            overlay.HideSelector(false, GetType().Name);
            overlay.HandPointer.StopHandAnimation(GetType().Name);
        }
        _nextFrameUnit?.Dispose();
    }

    protected void ShowClickHand(string viewName, string objectName, float interval, float angle) =>
        ShowClickHand(viewName, objectName, interval, Vector2.Zero, angle, false, null);

    /// <summary>Shows a hand that taps on a named object.</summary>
    /// <param name="ignoredObjects">
    /// The names of the objects that can still be pressed if <paramref name="setBlocker"/> is true.
    /// </param>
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
                    BlockAllExcept(ignoredObjects);
                else
                    RemoveBlocker();
                if (!place)
                    return;
                overlay.HandPointer.SetMoveObject(place);
                overlay.HandPointer.PlayClickAnimation(true, interval, GetType().Name, offset, angle);
            }
        );

    /// <summary>Points at the button that closes a screen.</summary>
    protected virtual void ShowCrossHighlight() => ShowClickHand(CloseButtonView, "CloseButton", 3, 315);

    /// <summary>
    /// Calls <paramref name="onFound"/> when the object exists, unless there is another hint by then or the tutorial
    /// has ended.
    /// </summary>
    protected void WaitForObject(string viewName, string objectName, Action onFound)
    {
        int hint = ++_hintNumber;
        _nextFrameUnit?.Dispose();
        _transformsController.WaitTransform(
            new() { ViewName = viewName, ObjectName = objectName },
            _ =>
            {
                if (hint == _hintNumber)
                    onFound();
            }
        );
    }

    void ShowNext(string viewName, string objectName, Action<TutorialObject, SceneObject> show)
    {
        _hintNumber++;
        _nextFrameUnit?.Dispose();
        if (_replyTimeout != null)
            return;
        _nextFrameUnit = Clock.NextFrame(() =>
        {
            if (_tutorialObject.Value.OrNull() is not { } overlay)
                return;
            var place = Find(viewName, objectName);
            overlay.Activate(false);
            show(overlay, place);
        });
    }

    protected SceneObject Find(string viewName, string objectName) =>
        viewName == CloseButtonView && View.Find(CloseButtonView) is not { IsHidden: false }
            ? FindOwnCloseButton()
            : _transformsController
                .GetTransform(new() { ViewName = viewName, ObjectName = objectName })
                .OrNull()
                ?.Object;

    /// <summary>
    /// Finds the close button on the frame of the current screen, for screens without the common one in the corner.
    /// </summary>
    SceneObject FindOwnCloseButton() =>
        _sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node.UsedViews is [var window, ..]
            ? _transformsController.GetView(window.Name).OrNull()?.Object.FindDescendant(OwnCloseButton)
            : null;
}
