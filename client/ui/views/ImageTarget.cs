namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// The control or the sprite in the world on which a <see cref="BaseImageLogic"/> shows images. It can be hidden until
/// the next image fades in.
/// </summary>
sealed class ImageTarget(Image image, SpriteRenderer spriteRenderer)
{
    const float FadeTime = 0.25f;

    readonly SpriteRenderer _spriteRenderer = spriteRenderer;
    Image _img = image;
    Tween _alphaTimer;

    /// <summary>Whether the target is invisible until <see cref="Appear"/> is called.</summary>
    bool isCrossFadeUsed;

    /// <summary>Null if there is no target yet.</summary>
    public Component Component => _spriteRenderer is null ? _img : _spriteRenderer;

    public Sprite Sprite
    {
        get => _spriteRenderer is null ? _img.Sprite : _spriteRenderer.Sprite;
        set
        {
            if (_spriteRenderer is null)
                _img.Sprite = value;
            else
                _spriteRenderer.Sprite = value;
        }
    }

    float Alpha
    {
        get => _spriteRenderer is null ? _img.RenderAlpha : _spriteRenderer.Color.A;
        set
        {
            if (_spriteRenderer is null)
                _img.RenderAlpha = value;
            else
                _spriteRenderer.Color = _spriteRenderer.Color with { A = value };
        }
    }

    public void SetImage(Image image) => _img = image;

    public void Hide()
    {
        isCrossFadeUsed = true;
        SetAlpha(0, isInstant: true);
    }

    /// <summary>Fades in, if the target was hidden.</summary>
    public void Appear()
    {
        if (!isCrossFadeUsed)
            return;
        isCrossFadeUsed = false;
        SetAlpha(1, isInstant: false);
    }

    public void StopFading() => _alphaTimer?.Kill();

    void SetAlpha(float alpha, bool isInstant)
    {
        StopFading();
        if (isInstant)
            Alpha = alpha;
        else
            _alphaTimer = Tween
                .To(() => Alpha, a => Alpha = a, alpha, FadeTime, Ease.Linear)
                .Unscaled()
                .OwnedBy(Component);
    }
}
