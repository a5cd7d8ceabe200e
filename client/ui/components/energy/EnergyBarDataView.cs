/*
 * Turns each new float into two bar movements, a glow and an icon shake. SetOutput hands the value
 * to SetBarValue, which stops the running bar timers, takes the fills now on screen as starting
 * points, and starts one quick and one slow timer. On a decrease the main bar is quick and the
 * difference bar trails; on an increase they swap roles. Timers and sequences stay in fields, so
 * that a later value or the destruction of the view can stop them.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Tools;

/// <summary>
/// A bar that animates its changes. A second bar shows the difference until the first one has caught up, a glowing line
/// marks the edge, and the icon shakes.
/// </summary>
public sealed class EnergyBarDataView : AbstractDataView
{
    const float QuickTime = 0.15f;
    const float MinTime = 0.75f;
    const float MaxTime = 2;
    static readonly Color Lost = new(211 / 255f, 71 / 255f, 73 / 255f);
    static readonly Color Gained = new(53 / 255f, 250 / 255f, 79 / 255f);
    /// <summary>
    /// Each step starts when the one before it ends, and the last returns to 0 degrees at 0.8
    /// seconds, just when the icon is back at its normal size (0.55 + 0.25).
    /// </summary>
    static readonly (float At, float Degrees, float Seconds)[] Shakes =
    [
        (0, 18, 0.1f),
        (0.1f, -18, 0.2f),
        (0.3f, 30.6f, 0.2f),
        (0.5f, -18, 0.2f),
        (0.7f, 0, 0.1f),
    ];
    static readonly Color Transparent = Color.White.WithAlpha(0);

    [Authored("icon")]
    RectTransform _energyIconTransform;

    [Authored("iconGlow")]
    Image _energyIconGlow;

    [Authored("backGlow")]
    Image _progressBarBackGlow;

    [Authored("lineGlow")]
    Image _progressBarLineGlow;

    [Authored("bar")]
    Image _mainBar;

    [Authored("difference")]
    Image _differenceBar;

    /// <summary>
    /// Starts below any valid fill, so that a first value of 0 is not mistaken for a repeat.
    /// </summary>
    float _lastValue = -1;
    Timer differenceBarAnimation;
    Timer mainBarAnimation;
    Sequence _energyIconAnimation;
    Sequence _progresBarGlowAnimation;

    protected override void Created()
    {
        base.Created();
        _progressBarLineGlow.Color = Transparent;
        _progressBarBackGlow.Color = Transparent;
        _energyIconGlow.Color = Transparent;
    }

    protected override void Destroyed()
    {
        _energyIconAnimation?.Kill();
        _progresBarGlowAnimation?.Kill();
        StopBars();
        base.Destroyed();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is float value)
            SetBarValue(value);
    }

    public void SetAdditionalBarColor(bool isBarDecreased) => _differenceBar.Color = isBarDecreased ? Lost : Gained;

    void SetBarValue(float value)
    {
        if (value == _lastValue)
            return;

        // Stopping without completing leaves both fills where they are, so the reads below get
        // what the player sees.
        StopBars();
        if (_energyIconAnimation == null)
            ShakeIcon();

        // The bars differ if the last change was still being animated.
        float main = _mainBar.FillAmount;
        float difference = _differenceBar.FillAmount;
        // The direction is judged by the screen, not only by the last value. If a rise to 0.8 is
        // interrupted with the main bar at 0.3 and the difference bar at 0.8, a new value of 0.6
        // is below the last one, but min(0.3, 0.8) = 0.3, so it still counts as a gain.
        float shownValue = value < _lastValue ? Math.Min(main, difference) : Math.Max(main, difference);
        bool isDecrease = value < shownValue;
        SetAdditionalBarColor(isDecrease);

        float slowDuration = GetSlowDuration(isDecrease ? difference : main, value);
        if (isDecrease)
        {
            mainBarAnimation = MoveQuickly(main, value, fill => SetFillValue(_mainBar, fill));
            differenceBarAnimation = Timer.StartTimer(
                slowDuration,
                done => MoveDifference(float.Lerp(difference, value, done))
            );
        }
        else
        {
            differenceBarAnimation = MoveQuickly(difference, value, MoveDifference);
            mainBarAnimation = Timer.StartTimer(
                slowDuration,
                done => SetFillValue(_mainBar, float.Lerp(main, value, done))
            );
        }

        // The line is at the end of the difference bar, and glows while that bar moves.
        PlayGlow(slowDuration, lineDuration: isDecrease ? slowDuration : QuickTime);
        _lastValue = value;
    }

    /// <summary>
    /// Seconds for the slower of the two bars. A small change takes longer than a large one, so that the player notices
    /// it.
    /// </summary>
    static float GetSlowDuration(float from, float to)
    {
        // A change of 0.05 gives 1 / (0.05 * 20) = 1 second; 0.5 is raised to 0.75, and 0.01 is
        // cut from 5 to 2. Emptying the bar takes 0.75 whatever the distance. Equal values give
        // infinity, which the upper limit cuts too.
        float maxTime = to == 0 ? MinTime : MaxTime;
        return Math.Min(Math.Max(1 / (Math.Abs(from - to) * 20), MinTime), maxTime);
    }

    static Timer MoveQuickly(float from, float to, Action<float> move) =>
        Timer.StartTimer(
            QuickTime,
            done =>
            {
                float easedProgress = 1 - MathF.Pow(1 - done, 3);
                move(float.Lerp(from, to, Math.Clamp(easedProgress, 0, 1)));
            }
        );

    static void SetFillValue(Image image, float value) => image.FillAmount = value;

    void MoveDifference(float fill)
    {
        SetFillValue(_differenceBar, fill);
        var line = _progressBarLineGlow.Object.Rect;
        // Both anchors meet at the fill's fraction of the parent's width, so the line needs no
        // pixel sizes.
        line.AnchorMax = new(fill, 0.5f);
        line.AnchorMin = line.AnchorMax;
        line.AnchoredPosition = default;
    }

    void StopBars()
    {
        differenceBarAnimation?.Stop(completeTimer: false);
        mainBarAnimation?.Stop(completeTimer: false);
    }

    /// <summary>
    /// The back glow's two fades stay apart only if duration is at least twice QuickTime; the 0.75
    /// minimum of GetSlowDuration ensures that.
    /// </summary>
    void PlayGlow(float duration, float lineDuration)
    {
        _progresBarGlowAnimation?.Kill();
        _progresBarGlowAnimation = new Sequence()
            .OnEnd(() => _progresBarGlowAnimation = null)
            .Insert(0, _progressBarBackGlow.FadeTo(1, QuickTime, Ease.OutSine))
            .Insert(duration - QuickTime, _progressBarBackGlow.FadeTo(0, QuickTime, Ease.InSine))
            .Insert(0, _progressBarLineGlow.FadeTo(1, 0.3f * lineDuration, Ease.OutSine))
            .Insert(0.7f * lineDuration, _progressBarLineGlow.FadeTo(0, 0.3f * lineDuration, Ease.InSine));
    }

    void ShakeIcon()
    {
        _energyIconAnimation = new Sequence()
            .OnEnd(() => _energyIconAnimation = null)
            .Insert(0, _energyIconTransform.ScaleTo(1.3f, 0.25f, Ease.OutSine))
            .Insert(0, _energyIconGlow.FadeTo(1, 0.25f, Ease.OutSine))
            .Insert(0.55f, _energyIconGlow.FadeTo(0, 0.25f, Ease.InSine))
            .Insert(0.55f, _energyIconTransform.ScaleTo(1, 0.25f, Ease.InSine));
        foreach (var (at, degrees, seconds) in Shakes)
            _energyIconAnimation.Insert(at, _energyIconTransform.RotateTo(new(0, 0, degrees), seconds, Ease.Linear));
    }
}
