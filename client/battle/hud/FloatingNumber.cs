namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.App;
using Korvo.Engine;

/// <summary>The base of the numbers that float over units. They come from a pool.</summary>
public abstract class FloatingNumber : Component, IPoolFactoryReady<RectTransform>
{
    /// <summary>
    /// The part of a text line that is empty above and below the digits, as a fraction of the line's height.
    /// </summary>
    const float EmptyFraction = 0.42f;

    /// <summary>The width of the dark line around the digits.</summary>
    const float Outline = 4;

    [Authored]
    protected Label _text;
    Transform _poolParent;
    Vector2 _offset;

    public event Action<IPoolDespawnable> ReturnToPoolSignal;

    public void OnSpawned(RectTransform parent)
    {
        _poolParent = Transform.Parent;
        _offset = Vector2.Zero;
        Transform.SetParent(parent, keepWorld: false);
    }

    /// <summary>The area that the number covers, in the coordinates of the canvas.</summary>
    public virtual Rect GetCoveredArea(Transform canvas) => GetTextArea(_text, canvas);

    /// <summary>Moves the number aside for the rest of its animation.</summary>
    public void MoveBy(Vector2 offset)
    {
        _offset += offset;
        Object.Rect.AnchoredPosition += offset;
    }

    public void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    public virtual void OnDespawned()
    {
        Object.SetActive(false);
        Transform.SetParent(_poolParent, keepWorld: false);
    }

    protected void SetPosition(Vector2 position) => Object.Rect.AnchoredPosition = position + _offset;

    protected static Rect GetTextArea(Label label, Transform canvas)
    {
        var line = label.TextBounds;
        var letters = line with
        {
            Y = line.Y + line.Height * EmptyFraction / 2,
            Height = line.Height * (1 - EmptyFraction),
        };
        return Rect.FromMinMax(ToCanvasPoint(letters.Min), ToCanvasPoint(letters.Max)).Grow(Outline);

        Vector2 ToCanvasPoint(Vector2 point) => canvas.ToLocal(label.Transform.ToWorld(new(point, 0))).AsVector2();
    }
}
