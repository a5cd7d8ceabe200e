namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>The hints of a tutorial. Only one is shown at a time, at a named object in a window.</summary>
public abstract partial class UberTutorialUnit
{
    protected const string CloseButtonView = "CrossView";
    protected const string OwnCloseButton = "close";

    /// <summary>
    /// The interval for <see cref="ShowClickHand(string, string, float, float)"/>. It has no effect: the time between
    /// two taps is always the same.
    /// </summary>
    protected const float TapInterval = 3;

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
                    SetFrame(overlay, selectorType, place, isShowBlocker);
            }
        );

    protected void SetFrame(
        TutorialObject overlay,
        TutorialObject.SelectorType selectorType,
        SceneObject place,
        bool isShowBlocker
    ) =>
        overlay.SetSelector(
            selectorType,
            place,
            overrideSize: Vector2.Zero,
            localKey: "",
            showBlocker: isShowBlocker,
            showBlockerButton: isShowBlocker,
            TutorialBubble.BubblePosition.RightDown,
            ignoreButtonAction: false,
            GetType().Name
        );

    /// <summary>
    /// Sets the button that is pressed when the player taps on the highlight. Takes effect one frame later, like the
    /// highlight itself.
    /// </summary>
    protected void AddWaitingButton(string viewName, string objectName)
    {
        int runNumber = _runNumber;
        Clock.NextFrame(() =>
        {
            if (runNumber != _runNumber)
                return;
            var button = Find(viewName, objectName)?.GetComponent<Button>();
            if (button != null)
                _tutorialObject.Value.OrNull()?.AddWaitingButton(button);
        });
    }

    /// <summary>
    /// Blocks all taps, except on these objects. While none of them can be pressed, the first tap removes the blocker.
    /// </summary>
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
        const bool isDarknessRemoved = false;

        _hintNumber++; // Cancels a hint that still waits for its object.
        var overlay = _tutorialObject.Value.OrNull();
        if (overlay != null)
        {
            // Only hides what this tutorial has shown.
            string tutorName = GetType().Name;
            overlay.HideSelector(isDarknessRemoved, tutorName);
            overlay.HandPointer.StopHandAnimation(tutorName);
        }
        _nextFrameUnit?.Dispose(); // Cancels a hint that has not appeared yet.
    }

    protected void ShowClickHand(string viewName, string objectName, float interval, float angle) =>
        ShowClickHand(
            viewName,
            objectName,
            interval,
            offset: Vector2.Zero,
            angle,
            setBlocker: false,
            ignoredObjects: null
        );

    /// <summary>Shows a hand that taps on a named object.</summary>
    /// <param name="angle">
    /// The direction from which the hand comes: 0 from below, 90 from the right, 180 from above.
    /// </param>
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
                if (place)
                    ShowTaps(overlay, place, offset, angle, interval);
            }
        );

    protected void ShowTaps(
        TutorialObject overlay,
        SceneObject target,
        Vector2 offset,
        float angle,
        float interval = TapInterval
    )
    {
        overlay.HandPointer.SetMoveObject(target);
        overlay.HandPointer.PlayClickAnimation(isLooped: true, interval, GetType().Name, offset, angle);
    }

    protected void ShowDrag(TutorialObject overlay, SceneObject from, SceneObject to)
    {
        overlay.HandPointer.SetPointerObject(from);
        overlay.HandPointer.SetMoveObject(to);
        overlay.HandPointer.StartHandAnimation(Vector2.Zero, Vector2.Zero, GetType().Name);
    }

    /// <summary>Points at the button that closes a screen.</summary>
    protected virtual void ShowCrossHighlight() =>
        ShowClickHand(CloseButtonView, "CloseButton", TapInterval, angle: 315);

    /// <summary>
    /// Calls <paramref name="onFound"/> when the object exists, unless there is another hint by then or the tutorial
    /// has ended.
    /// </summary>
    protected void WaitForObject(string viewName, string objectName, Action onFound)
    {
        _nextFrameUnit?.Dispose(); // Cancels the previous hint if it has not appeared yet.
        _hintNumber++;
        int hintNumber = _hintNumber;
        _transformsController.WaitTransform(
            new() { ViewName = viewName, ObjectName = objectName },
            _ =>
            {
                if (hintNumber == _hintNumber)
                    onFound();
            }
        );
    }

    void ShowNext(string viewName, string objectName, Action<TutorialObject, SceneObject> show)
    {
        _hintNumber++;
        _nextFrameUnit?.Dispose();
        bool isWaitingForReply = _replyTimeout != null;
        if (isWaitingForReply)
            return;

        _nextFrameUnit = Clock.NextFrame(() =>
        {
            var overlay = _tutorialObject.Value.OrNull();
            if (overlay == null)
                return;

            var place = Find(viewName, objectName);
            overlay.Activate(deactivateBackButton: false);
            show(overlay, place);
        });
    }

    protected SceneObject Find(string viewName, string objectName)
    {
        if (viewName == CloseButtonView)
        {
            bool isCommonButtonShown = View.Find(CloseButtonView) is { IsHidden: false };
            if (!isCommonButtonShown)
                return FindOwnCloseButton(); // Some screens have their own close button instead.
        }

        var findData = new TransformFindData { ViewName = viewName, ObjectName = objectName };
        return _transformsController.GetTransform(findData).OrNull()?.Object;
    }

    /// <summary>
    /// Finds the close button on the frame of the current screen, for screens without the common one in the corner.
    /// </summary>
    SceneObject FindOwnCloseButton()
    {
        var window = _sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node.UsedViews?.FirstOrDefault();
        return _transformsController.GetView(window?.Name).OrNull()?.Object.FindDescendant(OwnCloseButton);
    }
}
