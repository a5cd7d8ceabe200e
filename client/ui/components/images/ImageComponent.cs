namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// Shows an image that is set by other components, not by data binding. The window can wait until it has loaded.
/// </summary>
public class ImageComponent : Component, ILoaderWaiter
{
    [Authored]
    bool _waitForLoad;
    bool _crossfadeOnlyIfSpriteIsNull;
    bool _useSpriteController;

    [Authored("image")]
    Image _img;
    SpriteController _spriteController;
    BaseImageLogic _baseImageLogic;
    object _waitedObject;

    [Inject]
    void Construct(SpriteController spriteController) => _spriteController = spriteController;

    public virtual bool IsNeedWaitLoad => _waitForLoad;
    public virtual bool IsLoaded { get; private set; }
    public virtual event Action<ILoaderWaiter> OnLoaded;

    protected override void Created()
    {
        _img = _img.OrNull() ?? GetComponent<Image>();
        _baseImageLogic = new(_img, this, OnLoadComplete);
        _baseImageLogic.SetCrossfadeMode(_crossfadeOnlyIfSpriteIsNull);
        if (_useSpriteController)
            _baseImageLogic.SetSpriteController(_spriteController);
        if (_waitedObject != null)
            SetPicture(_waitedObject);
    }

    protected override void OnEnabled()
    {
        if (_baseImageLogic.IsReady())
            _baseImageLogic.OnOwnerEnable();
    }

    protected override void Destroyed() => _baseImageLogic?.OnOwnerDestroy();

    /// <summary>
    /// Shows the image with this key or content reference. Any other value shows the placeholder for missing images.
    /// </summary>
    public virtual void SetOutput(object value) => SetPicture(value);

    protected void SetPicture(object value)
    {
        if (_baseImageLogic == null)
            _waitedObject = value;
        else
            _baseImageLogic.SetOutput(value);
        // Reports a hidden image as loaded. It does not load, and the window must not wait for it.
        if (!_img || !_img.Object.ActiveInHierarchy)
            OnLoadComplete();
    }

    public void SetCrossfadeMode(bool crossfadeOnlyIfSpriteIsNull)
    {
        _crossfadeOnlyIfSpriteIsNull = crossfadeOnlyIfSpriteIsNull;
        _baseImageLogic?.SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull);
    }

    /// <summary>Continues with another image control.</summary>
    public void SetImage(Image image, bool crossfadeOnlyIfSpriteIsNull, bool useSpriteController)
    {
        _img = image;
        // These two have no effect if the component is already created.
        _crossfadeOnlyIfSpriteIsNull = crossfadeOnlyIfSpriteIsNull;
        _useSpriteController = useSpriteController;
        _baseImageLogic?.SetImage(image);
    }

    public Image GetImage() => _img;

    void OnLoadComplete() => LoadComplete(this);

    public void LoadComplete(ILoaderWaiter waiter)
    {
        if (!_waitForLoad || IsLoaded)
            return;
        IsLoaded = true;
        OnLoaded?.Invoke(waiter);
    }
}
