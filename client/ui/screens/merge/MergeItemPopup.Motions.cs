/*
 * Sets the starting pose of the popup's parts and plays its timed moves. InitVisualState prepares
 * a showing from the state of _process, PlayStartAnimation follows an accepted start,
 * ShowMergeResult reveals the outcome, and PlayHideAnimation accompanies closing. They share
 * _animationSequence, and each of them replaces the running sequence through RestartSequence.
 * Poses are set before the moves are added, because parts keep the values that the previous
 * animation left.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Core.Signals;
using Korvo.Engine;

// The animations: the ingredients fall into the pot, the merge runs, and the result appears.
public sealed partial class MergeItemPopup
{
    const float StepTime = MergeAnimations.StepTime;
    const float RayAppearTime = 1.4f;
    const float GlowTime = 0.5f;
    /// <summary>
    /// The hide animation has two such steps, 0.25 seconds in total.
    /// </summary>
    const float HideStep = 0.125f;

    [Authored("main")]
    CanvasGroup _mainCanvasGroup;

    /// <summary>The frame of the popup. It fades out when the result appears.</summary>
    [Authored("backdrop")]
    CanvasGroup _backdropCanvasGroup;

    /// <summary>The two items, and the catalyst.</summary>
    [Authored]
    List<CanvasGroup> _ingredients;

    /// <summary>The rays from the ingredients to the pot, in the same order.</summary>
    [Authored]
    List<CanvasGroup> _rays;

    [Authored("preview")]
    CanvasGroup _preliminaryResultCanvasGroup;

    [Authored("chance")]
    CanvasGroup _chanceCanvasGroup;

    [Authored("brewing")]
    CanvasGroup _speedUpObjectCanvasGroup;

    [Authored("hurry")]
    CanvasGroup _hurryCanvasGroup;

    [Authored("pot")]
    RectTransform _potTransform;

    [Authored("potGlow")]
    CanvasGroup _potGlowCanvasGroup;

    [Authored("beam")]
    CanvasGroup _verticalGlowCanvasGroup;

    [Authored("take")]
    CanvasGroup _takeResultButtonCanvasGroup;

    [Authored("won")]
    SceneObject _realResultObject;

    [Authored("prize")]
    CanvasGroup _realResultCanvasGroup;

    [Authored("ribbon")]
    CanvasGroup _ribbonCanvasGroup;

    [Authored("success")]
    CanvasGroup _successCanvasGroup;

    [Authored("lost")]
    SceneObject _realResultObject_failed;

    [Authored("leftover")]
    CanvasGroup _realResultCanvasGroup_failed;

    [Authored("failure")]
    CanvasGroup _failCanvasGroup;

    [Authored]
    EventReference _startSound;

    [Authored]
    EventReference _successSound;

    [Authored]
    EventReference _failSound;
    float _animationTime = 0.25f;
    float _rayDisappearTime = 0.25f;
    /// <summary>
    /// The places of the ingredients in the order of _ingredients: first item, second item,
    /// catalyst.
    /// </summary>
    Vector2 _firstPosition = new(-227, -40);
    Vector2 _secondPosition = new(0, -40);
    Vector2 _catalystPosition = new(227, -38.6f);

    Sequence _animationSequence;

    /// <summary>
    /// The part that shows the outcome. HideAnimationStart lets the flying item start from its
    /// rectangle.
    /// </summary>
    CanvasGroup ResultPart => _process.IsMergeSuccess ? _realResultCanvasGroup : _realResultCanvasGroup_failed;

    void InitVisualState()
    {
        bool isNew = _process.ShowStartMergeButton;
        _potGlowCanvasGroup.Alpha = 1;
        _mainCanvasGroup.Alpha = 1;
        // When the popup opens on a finished merge, the frame is hidden from the start and lets
        // clicks through, as it does after ShowMergeResult.
        _backdropCanvasGroup.Alpha = _isMergeCompleted ? 0 : 1;
        _backdropCanvasGroup.BlocksRaycasts = !_isMergeCompleted;
        _realResultObject.SetActive(false);
        _realResultObject_failed.SetActive(false);
        _potTransform.AnchoredPosition = new(0, -345);
        // The beam is invisible and shrunk to nothing before a merge, and fully visible once one
        // has started.
        float glow = isNew ? 0 : 1;
        _verticalGlowCanvasGroup.SetPose(alpha: glow, scale: glow);
        Show(_takeResultButtonCanvasGroup, isShown: false);
        Show(_speedUpObjectCanvasGroup, _process.CraftSlot != null);
        // Undoes the 0 that PlayStartAnimation leaves behind.
        _hurryCanvasGroup.Alpha = 1;

        foreach (var part in (CanvasGroup[])[.. _ingredients, _preliminaryResultCanvasGroup, _chanceCanvasGroup])
            Show(part, isNew);
        // Puts the ingredients back, because PlayStartAnimation moves them to (0, -200) and
        // shrinks them to 0. The opacity set by the loop above is passed on unchanged. Zip pairs
        // by position, so the order of the list matters.
        foreach (var (part, place) in _ingredients.Zip([_firstPosition, _secondPosition, _catalystPosition]))
            part.SetPose(part.Alpha, scale: 1, place);

        // For a new merge the rays appear between 0.25 and 1.65 seconds. Otherwise the empty
        // sequence still replaces the old one.
        var moves = RestartSequence();
        foreach (var ray in _rays)
        {
            ray.Alpha = 0;
            if (isNew)
                moves.Insert(StepTime, ray.FadeTo(1, RayAppearTime));
        }
    }

    /// <summary>
    /// Rays, preview and chance fade until 0.25 seconds. Then the ingredients drop into the pot
    /// until 0.5, while the beam and the speed-up part appear until 0.75. That is the end of the
    /// sequence, and ClosePopup runs.
    /// </summary>
    void PlayStartAnimation()
    {
        Play(_startSound);
        // Activated without Show, which would set the opacity to 1 at once. It is still 0 from
        // InitVisualState, so the part can fade in.
        _speedUpObjectCanvasGroup.Object.SetActive(true);
        _hurryCanvasGroup.Alpha = 0; // It is where "Merge" was, so a double click would hit it.

        var moves = RestartSequence()
            .OnComplete(ClosePopup)
            .Insert(0, _preliminaryResultCanvasGroup.FadeTo(0, _animationTime, Ease.OutCubic))
            .Insert(0, _chanceCanvasGroup.FadeTo(0, _animationTime, Ease.OutCubic))
            .Insert(_rayDisappearTime, _verticalGlowCanvasGroup.FadeTo(1, GlowTime, Ease.OutCubic))
            .Insert(_rayDisappearTime, _verticalGlowCanvasGroup.Transform.ScaleTo(1, GlowTime, Ease.OutCubic))
            .Insert(_rayDisappearTime, _speedUpObjectCanvasGroup.FadeTo(1, GlowTime, Ease.OutCubic));
        foreach (var ray in _rays)
            moves.Insert(0, ray.FadeTo(0, _rayDisappearTime));
        foreach (var part in _ingredients)
            moves
                .Insert(_rayDisappearTime, part.Object.Rect.SlideTo(new(0, -200), _animationTime, Ease.OutCubic))
                .Insert(_rayDisappearTime, part.Transform.ScaleTo(0, _animationTime, Ease.OutCubic));
    }

    void ShowMergeResult()
    {
        bool isSuccess = _process.IsMergeSuccess;
        Play(isSuccess ? _successSound : _failSound);
        Show(_speedUpObjectCanvasGroup, isShown: false);
        _backdropCanvasGroup.BlocksRaycasts = false;
        // The button is active at once, but both branches below set its opacity to 0 and fade it
        // in later.
        _takeResultButtonCanvasGroup.Object.SetActive(true);
        (isSuccess ? _realResultObject : _realResultObject_failed).SetActive(true);

        // The light fades until 0.25 seconds, and the pot then moves until 0.5. After a failure,
        // the leftover jumps out at 0.5, rises to 180, and settles at -66 after one second.
        var moves = RestartSequence()
            .Insert(0, _backdropCanvasGroup.FadeTo(0, StepTime))
            .RaisePot(_potTransform, isSuccess ? -253 : -140, _verticalGlowCanvasGroup, _potGlowCanvasGroup);
        if (isSuccess)
            AnimateSuccess(moves);
        else
            moves.EjectLeftover(_realResultCanvasGroup_failed, -66, _failCanvasGroup, _takeResultButtonCanvasGroup);
    }

    /// <summary>
    /// The item rises from -233 to 170 between 0.4 and 0.65 seconds, together with the fading in of
    /// the button. The ribbon unfolds from 0.65 to 0.9, and the success caption from 0.8 to 1.05
    /// while it slides up from -340 to -115.
    /// </summary>
    void AnimateSuccess(Sequence moves)
    {
        _realResultCanvasGroup.SetPose(alpha: 0, scale: 0, new(0, -233));
        _ribbonCanvasGroup.SetPose(alpha: 0, scale: 0);
        _successCanvasGroup.SetPose(alpha: 0, scale: 0, new(0, -340));
        _takeResultButtonCanvasGroup.SetPose(alpha: 0, scale: 1, new(0, 20));

        moves
            .MoveToHeight(at: 0.4f, _realResultCanvasGroup, alpha: 1, scale: 1, y: 170, Ease.Linear)
            .Insert(0.4f, _takeResultButtonCanvasGroup.FadeTo(1, StepTime, Ease.Linear))
            .Insert(0.8f, _successCanvasGroup.Object.Rect.SlideTo(new(0, -115), StepTime, Ease.OutQuad));
        Unfold(0.65f, _ribbonCanvasGroup);
        Unfold(0.8f, _successCanvasGroup);

        void Unfold(float at, CanvasGroup part) =>
            moves
                .Insert(at, part.Transform.ScaleTo(1, StepTime, Ease.Linear))
                .Insert(at, part.FadeTo(1, StepTime, Ease.Linear));
    }

    /// <summary>
    /// The rays go first, until 0.125 seconds, and the whole popup fades from there to 0.25.
    /// </summary>
    void PlayHideAnimation()
    {
        var moves = RestartSequence().Insert(HideStep, _mainCanvasGroup.FadeTo(0, HideStep));
        foreach (var ray in _rays)
            moves.Insert(0, ray.FadeTo(0, HideStep));
    }

    /// <summary>
    /// Stops the previous sequence, so that two of them never change the same part at once. Callers
    /// add their moves to the returned sequence.
    /// </summary>
    Sequence RestartSequence()
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().Unscaled().OwnedBy(this);
        return _animationSequence;
    }

    /// <summary>
    /// Sets opacity and activity together, so a part shown here is visible without a fade.
    /// </summary>
    static void Show(CanvasGroup part, bool isShown)
    {
        part.Alpha = isShown ? 1 : 0;
        part.Object.SetActive(isShown);
    }

    void Play(EventReference sound) => _gameMessenger.RaiseEvent(new PlayAudioEventSignal(sound, delay: 0));
}
