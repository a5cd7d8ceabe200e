/*
 * Keeps two labels in step with the number of friendly units and the maximum. A change of either
 * value leads to UpdateStatus, which rewrites the maximum at once but animates the count only if
 * the number to show differs from the last one.
 */
namespace Korvo.Battle.UI;

using Korvo.Battle.Model;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// Shows how many heroes are placed, and how many are allowed. The number grows for a moment when it changes.
/// </summary>
public sealed class SpawnInfo : Component
{
    const float ResizeTime = 0.15f;

    [Authored("count")]
    Label _textCount;

    [Authored("most")]
    Label _textCountMax;

    /// <summary>The key of a text with {0} for the maximum number of heroes.</summary>
    [Authored("format")]
    string _counterLocalizable;

    /// <summary>
    /// The font size of _textCount at the peak of the animation, not a size for _textCountMax.
    /// </summary>
    [Authored]
    float _textCountMaxSize;

    [Authored]
    float _textCountDefaultSize;

    SpecialReactiveProperty<int> _maxUnitCount;
    UnitsInBattle _unitsInBattle;
    Sequence _animationSequence;
    int _currentCount;

    [Inject]
    void Init(RemoteBattleModel battleModel, UnitsInBattle unitsInBattle)
    {
        _maxUnitCount = battleModel.DeckModel.UnitMaxCount;
        _unitsInBattle = unitsInBattle;
    }

    protected override void Created()
    {
        _maxUnitCount.Subscribe(_ => UpdateStatus()).AddTo(Object);
        _unitsInBattle.FriendlyUnitsCount.OnlySubscribe(_ => UpdateStatus()).AddTo(Object);
    }

    public void UpdateStatus()
    {
        _textCountMax.Text = _counterLocalizable.Translate(_maxUnitCount.Value);
        // Never shows more than the maximum: 5 units with a maximum of 4 give 4.
        int count = Math.Min(_unitsInBattle.FriendlyUnitsCount.Value, _maxUnitCount.Value);
        if (count == _currentCount)
            return;

        // Finishes the running animation first, so that two sequences never change the font size
        // at once.
        _animationSequence?.Kill(complete: true);
        _currentCount = count;
        // Takes 0.15 + 0.01 + 0.15 = 0.31 seconds, and swaps the number between growing and
        // shrinking.
        _animationSequence = new Sequence()
            .OwnedBy(this)
            .Unscaled()
            .Append(AnimateFontSize(_textCountMaxSize))
            .AppendCallback(() => _textCount.Text = count.ToString())
            .AppendDelay(0.01f)
            .Append(AnimateFontSize(_textCountDefaultSize));
    }

    Motion AnimateFontSize(float size) =>
        Tween.To(() => _textCount.FontSize, now => _textCount.FontSize = now, size, ResizeTime);
}
