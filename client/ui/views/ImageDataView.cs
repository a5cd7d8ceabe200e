namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Shows the image whose key is in the data.</summary>
[Binds(typeof(Image), nameof(Image.Sprite))]
public class ImageDataView : AbstractDataView
{
    [Authored]
    protected Image _img;

    [Unused]
    bool _crossfadeOnlyIfSpriteIsNull;

    bool _useSpriteController = true;
    protected BaseImageLogic _baseImageLogic;
    SpriteController _spriteController;

    [Inject]
    void Construct(SpriteController spriteController) => _spriteController = spriteController;

    protected override void Created()
    {
        _img = _img.OrNull() ?? GetComponent<Image>();
        _baseImageLogic = new BaseImageLogic(_img, this, OnLoadComplete);
        SetCrossfadeMode(_crossfadeOnlyIfSpriteIsNull);
        if (_useSpriteController)
            _baseImageLogic.SetSpriteController(_spriteController);
        base.Created(); // Last, because it can already show the first image.
    }

    public void SetCrossfadeMode(bool crossfadeOnlyIfSpriteIsNull) =>
        _baseImageLogic.SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _baseImageLogic.OnOwnerEnable();
    }

    protected override void SetOutput(object obj)
    {
        _baseImageLogic.SetOutput(obj);
        // Reports a hidden image as loaded, because the window must not wait for it. LoadComplete ignores the second
        // report, when the image is shown and really loads.
        if (!_img || !_img.Object.ActiveInHierarchy)
            OnLoadComplete();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _baseImageLogic.OnOwnerDestroy();
    }

    protected virtual void OnLoadComplete() => LoadComplete(this);
}
