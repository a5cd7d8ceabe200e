namespace Korvo.Engine;

/// <summary>Scales a background image up until it covers this object completely. It is never scaled down.</summary>
public sealed class Backdrop : Component
{
    [Authored("with")]
    RectTransform _picture;

    protected override void Created() => ScaleToCover();

    protected override void RectChanged() => ScaleToCover();

    void ScaleToCover()
    {
        var neededScale = Object.Rect.Size / _picture.Size;
        float scale = MathF.Max(neededScale.X, neededScale.Y);
        _picture.LocalScale = new(MathF.Max(1, scale));
    }
}
