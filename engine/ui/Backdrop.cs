namespace Korvo.Engine;

/// <summary>Enlarges a background picture that is smaller than this object, so that it covers all of it.</summary>
public sealed class Backdrop : Component
{
    [Authored("with")]
    RectTransform _picture;

    protected override void Created() => Fit();

    protected override void RectChanged() => Fit();

    void Fit()
    {
        var missing = Object.Rect.Size / _picture.Size;
        _picture.LocalScale = new(MathF.Max(1, MathF.Max(missing.X, missing.Y)));
    }
}
