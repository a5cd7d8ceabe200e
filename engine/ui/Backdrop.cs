namespace Korvo.Engine;

/// <summary>
/// Leaves nothing bare around a picture that stands behind everything: where its own size does not cover this object, it
/// is shown larger.
/// </summary>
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
