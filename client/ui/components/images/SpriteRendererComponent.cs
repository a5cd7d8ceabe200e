namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Shows the picture that another component names in the world, not in a window.</summary>
[Unused]
public sealed class SpriteRendererComponent : Component
{
    bool _crossfadeOnlyIfSpriteIsNull;
    bool _useSpriteController;

    /// <summary>The one on this object, unless another is named.</summary>
    [Authored("picture"), Optional]
    SpriteRenderer _spriteRenderer;
    SpriteController _spriteController;
    BaseImageLogic _baseImageLogic;

    [Inject]
    void Construct(SpriteController spriteController) => _spriteController = spriteController;

    protected override void Created()
    {
        _baseImageLogic = new(_spriteRenderer.OrNull() ?? Get<SpriteRenderer>(), this, null);
        _baseImageLogic.SetCrossfadeMode(_crossfadeOnlyIfSpriteIsNull);
        if (_useSpriteController)
            _baseImageLogic.SetSpriteController(_spriteController);
    }

    protected override void OnEnabled() => _baseImageLogic.OnOwnerEnable();

    protected override void Destroyed() => _baseImageLogic.OnOwnerDestroy();

    /// <summary>Takes a key or a content reference; anything else shows the replacement for missing pictures.</summary>
    public void SetOutput(object value) => _baseImageLogic.SetOutput(value);
}
