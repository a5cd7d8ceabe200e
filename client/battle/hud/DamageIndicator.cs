namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.App;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;

public enum IndicatorState
{
    None,
    Init,
    ShowDamage,
    HideDamage,
    Ended,
}

public enum DamageTypeState
{
    Damage,

    [Unused]
    Block,
    Dodge,
}

/// <summary>
/// A floating number that shows how much health a unit has lost. Further hits of the same kind are added to it until it
/// starts to disappear.
/// </summary>
public sealed class DamageIndicator : FloatingNumber
{
    /// <summary>
    /// The step between two text sizes. A large step means few sizes, because the letters are drawn again for each
    /// size.
    /// </summary>
    const float SizeStep = 4;

    /// <summary>The length of the spikes of the star behind a critical hit. Other numbers may overlap them.</summary>
    const float SpikeLength = 21;

    [Authored]
    SceneObject _critBadge;

    [Authored, RefersTo(RefersToAttribute.Text)]
    string _missLocalizationText;

    readonly Queue<AttackInfo> _attackInfos = [];

    IndicatorState _state;

    /// <summary>Whether the number shows damage, or that the unit has dodged.</summary>
    DamageTypeState _stateType;
    BattleDamageSettings _currentSetting;
    Color _currentColor;
    Vector2 _currentOffset;
    bool _isCrit;
    int _overallDamage;

    /// <summary>The seconds that have passed in the current phase.</summary>
    float _seconds;

    /// <summary>The length of the current phase in seconds.</summary>
    float _duration;

    /// <summary>Prepares the number for hits of the same kind. <see cref="AddDamage"/> then adds them.</summary>
    public void Init(AttackInfo attackInfo, Color color, Vector2 offset, BattleDamageSettings settings)
    {
        _currentSetting = settings;
        _state = IndicatorState.Init;
        _stateType = DamageTypeState.Damage;
        _currentColor = color;
        _currentOffset = offset;
        _isCrit = attackInfo.IsCrit;
        _overallDamage = 0;

        _text.Color = color;
        _text.FontSize = settings.StartDamageSize;
        SetSize(settings.StartDamageSize, progress: 0); // resets the scale
        _attackInfos.Clear();
        _critBadge.SetActive(_isCrit);
        SetPosition(offset + settings.StartPosition);
        Object.SetActive(true);
    }

    /// <summary>Whether the hit is of the same kind, and the number has not started to disappear.</summary>
    public bool IsCanAdd(AttackInfo attackInfo, Color color) =>
        _state is IndicatorState.Init or IndicatorState.ShowDamage
        && color == _currentColor
        && attackInfo.IsCrit == _isCrit;

    /// <summary>Adds a hit. If the number is already visible, it shows the new total a moment later.</summary>
    public void AddDamage(AttackInfo attackInfo)
    {
        _attackInfos.Enqueue(attackInfo);
        if (_state == IndicatorState.Init)
            StartDamageState();
    }

    public override Rect GetCoveredArea(Transform canvas) =>
        _isCrit
            ? base.GetCoveredArea(canvas).Union(_critBadge.Rect.GetBoundsIn(canvas).Grow(-SpikeLength))
            : base.GetCoveredArea(canvas);

    public override void OnDespawned()
    {
        _state = IndicatorState.Ended;
        base.OnDespawned();
    }

    protected override void Frame()
    {
        var settings = _currentSetting;
        _seconds += Clock.Delta;
        float progress = _seconds < _duration ? _seconds / _duration : 1;
        if (_state == IndicatorState.ShowDamage)
        {
            float growth = 1 - Math.Abs(2 * progress - 1); // from 0 to 1 and back
            SetSize(settings.MaxDamageSize, growth);
            if (progress < 1)
                return;

            if (_attackInfos.Count > 0)
                StartDamageState();
            else
                StartPhase(IndicatorState.HideDamage, settings.TimeHide);
        }
        else if (_state == IndicatorState.HideDamage)
        {
            SetSize(settings.MinDamageSize, progress);
            SetPosition(_currentOffset + Vector2.Lerp(settings.StartPosition, settings.EndPosition, progress));
            if (progress == 1)
                ReturnToPool();
        }
    }

    /// <summary>
    /// Shows the total of all hits up to the next dodge, or that the unit has dodged. Hits after the dodge are shown in
    /// the next phase.
    /// </summary>
    void StartDamageState()
    {
        bool hasDamage = false;
        while (_attackInfos.TryDequeue(out var hit))
        {
            if (!hit.IsDodge)
            {
                _overallDamage += hit.Damage;
                _stateType = DamageTypeState.Damage;
                hasDamage = true;
                continue;
            }

            bool isDodgeShown = _stateType == DamageTypeState.Dodge; // in the previous phase
            if (isDodgeShown)
                continue;

            // A dodge in the same moment as damage is not shown.
            if (!hasDamage)
                _stateType = DamageTypeState.Dodge;
            break;
        }

        _text.Text =
            _stateType == DamageTypeState.Dodge
                ? $"<color=#FFD056>{_missLocalizationText.Translate()}</color>"
                : $"-{_overallDamage}";
        StartPhase(IndicatorState.ShowDamage, _currentSetting.TimeShow);
    }

    /// <param name="secondsRange">The shortest and the longest duration.</param>
    void StartPhase(IndicatorState state, Vector2 secondsRange)
    {
        _state = state;
        _seconds = 0;
        _duration = Tools.Random.Range(secondsRange.X, secondsRange.Y);
    }

    /// <summary>Sets the size through the scale, because a new font size would require a new text layout.</summary>
    void SetSize(float size, float progress) =>
        _text.Transform.LocalScale = new(
            MathF.Round(float.Lerp(_currentSetting.StartDamageSize, size, progress) / SizeStep)
                * SizeStep
                / _text.FontSize
        );

    public sealed class PoolFactory(Container container, Template template, int startSize, Transform parent)
        : ComponentPoolFactory<RectTransform, DamageIndicator>(container, template, startSize, parent);
}
