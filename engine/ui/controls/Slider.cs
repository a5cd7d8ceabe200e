namespace Korvo.Engine;

using System.Numerics;

/// <summary>A bar that shows a value. The player can drag it to change the value, unless it is disabled.</summary>
public sealed class Slider : Selectable, IDrag
{
    float _min;
    float _max = 1;
    float _value;

    /// <summary>The value that was last set. It can be outside the range, if a template sets it before the range.</summary>
    float _requestedValue;
    bool _wholeNumbers;

    public event Action<float> Changed;

    /// <summary>The filled part of the bar. Its right anchor follows the value.</summary>
    public RectTransform Fill { get; set; }

    /// <summary>The knob. It moves along its parent with the value.</summary>
    public RectTransform Knob { get; set; }

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            AdjustValue();
        }
    }
    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            AdjustValue();
        }
    }
    public bool WholeNumbers
    {
        get => _wholeNumbers;
        set
        {
            _wholeNumbers = value;
            AdjustValue();
        }
    }

    /// <summary>
    /// The value as a fraction of the range from <see cref="Min"/> to <see cref="Max"/>, which must be set before.
    /// </summary>
    public float Normalized
    {
        get => _max > _min ? (_value - _min) / (_max - _min) : 0;
        set => Value = _min + (_max - _min) * value;
    }

    public float Value
    {
        get => _value;
        set
        {
            _requestedValue = value;
            if (_wholeNumbers)
                value = MathF.Round(value);
            value = Math.Clamp(value, _min, Math.Max(_min, _max));
            bool isNew = value != _value;
            _value = value;
            UpdateFillAndKnob();
            if (isNew)
                Changed?.Invoke(value);
        }
    }

    /// <summary>Limits the value to a new range, or rounds it.</summary>
    void AdjustValue() => Value = IsCreated ? _value : _requestedValue;

    void UpdateFillAndKnob()
    {
        float fraction = Normalized;
        if (Fill)
            Fill.AnchorMax = new(fraction, Fill.AnchorMax.Y);
        if (Knob)
        {
            Knob.AnchorMin = new(fraction, Knob.AnchorMin.Y);
            Knob.AnchorMax = new(fraction, Knob.AnchorMax.Y);
        }
    }

    protected override void Created() => UpdateFillAndKnob();

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        SetValueFromPointer(e.Position);
    }

    public void OnDrag(PointerEvent e) => SetValueFromPointer(e.Position);

    void SetValueFromPointer(Vector2 screen)
    {
        var track = Object.Rect;
        if (IsInteractable && track.Width > 0 && track.TryGetLocalPoint(screen, out var p))
            Normalized = (p.X - track.LocalRect.Left) / track.Width;
    }
}
