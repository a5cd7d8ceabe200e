/*
 * Shows a heal as "+" and its amount beside an icon, and slides both from the start to the end
 * position in the settings. Init must run after each spawn, because it restarts the timer and
 * makes the object visible again. Frame then moves the number until its duration is over and
 * returns it to the pool.
 */
namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.App;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.UI;

/// <summary>A floating number that shows how much health a unit has regained.</summary>
public sealed class BuffIndicator : FloatingNumber
{
    [Authored]
    ImageComponent _image;
    BattleBuffSettings _settings;
    float _seconds;

    public void Init(AttackInfo attackInfo, Color color, string iconName, BattleBuffSettings settings)
    {
        _settings = settings;
        _seconds = 0;
        _text.Color = color;
        _text.Text = $"+{attackInfo.Heal}";
        _text.FontSize = settings.FontSize;
        SetPosition(settings.StartPosition);
        Object.SetActive(true);
        _image.SetOutput(iconName);
    }

    public override Rect GetCoveredArea(Transform canvas) =>
        base.GetCoveredArea(canvas).Union(_image.Object.Rect.GetBoundsIn(canvas));

    protected override void Frame()
    {
        _seconds += Clock.Delta;
        // Checked before the division below, so a duration of zero never reaches it.
        if (_seconds >= _settings.Duration)
        {
            ReturnToPool();
            return;
        }

        // Fast at first, then slower: after half the duration, the number has covered 0.75 of the
        // way.
        float progress = Ease.OutQuad.Evaluate(_seconds / _settings.Duration);
        SetPosition(Vector2.Lerp(_settings.StartPosition, _settings.EndPosition, progress));
    }

    public sealed class PoolFactory(Container container, Template template, int startSize, Transform parent)
        : ComponentPoolFactory<RectTransform, BuffIndicator>(container, template, startSize, parent);
}
