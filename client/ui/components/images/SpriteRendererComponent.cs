namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Like <see cref="ImageComponent"/>, but for an image in the world instead of a window.</summary>
[Unused]
public sealed class SpriteRendererComponent : Component
{
    bool _crossfadeOnlyIfSpriteIsNull;
    bool _useSpriteController;

    /// <summary>By default the renderer on the same object.</summary>
    [Authored("picture"), Optional]
    SpriteRenderer _spriteRenderer;
    SpriteController _spriteController;
    BaseImageLogic _baseImageLogic;

    [Inject]
    void Construct(SpriteController spriteController) => _spriteController = spriteController;

    protected override void Created()
    {
        _baseImageLogic = new(_spriteRenderer.OrNull() ?? GetComponent<SpriteRenderer>(), this, null);
        _baseImageLogic.SetCrossfadeMode(_crossfadeOnlyIfSpriteIsNull);
        if (_useSpriteController)
            _baseImageLogic.SetSpriteController(_spriteController);
    }

    protected override void OnEnabled() => _baseImageLogic.OnOwnerEnable();

    protected override void Destroyed() => _baseImageLogic.OnOwnerDestroy();

    /// <summary>
    /// Shows the image with this key or content reference. Any other value shows the placeholder for missing images.
    /// </summary>
    public void SetOutput(object value) => _baseImageLogic.SetOutput(value);
}
