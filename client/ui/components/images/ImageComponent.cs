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

    /// <summary>Whether the <see cref="SpriteController"/> loads the images. It shares them with other views.</summary>
    bool _useSpriteController;

    [Authored("image")]
    Image _img;
    SpriteController _spriteController;
    BaseImageLogic _baseImageLogic;

    /// <summary>The value to show when the component is created.</summary>
    object _waitedObject;

    [Inject]
    void Construct(SpriteController spriteController) => _spriteController = spriteController;

    public virtual bool IsNeedWaitLoad => _waitForLoad;

    /// <summary>Whether the first image has loaded. The window does not wait for later ones.</summary>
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
            ShowPicture(_waitedObject);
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
    public virtual void SetOutput(object value) => ShowPicture(value);

    protected void ShowPicture(object value)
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

    /// <summary>Shows later images in another control. An image that has already loaded stays in the old one.</summary>
    /// <param name="useSpriteController">
    /// Has no effect if the component is already created, because it must release its image as it has loaded it.
    /// </param>
    public void SetImage(Image image, bool crossfadeOnlyIfSpriteIsNull, bool useSpriteController)
    {
        _img = image;
        _useSpriteController = useSpriteController;
        SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull);
        _baseImageLogic?.SetImage(image);
    }

    /// <summary>Returns the control that shows the image.</summary>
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
