namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// Shows images by their keys, in a window or in the world. The target is invisible until its first image has loaded,
/// and then fades in. A new request replaces the previous one. If an image is missing, a placeholder is shown, so that
/// nothing waits for the image any longer.
/// </summary>
public class BaseImageLogic
{
    public const string IMAGE_NOT_FOUND_PATH = UiTheme.MissingPicture;

    readonly ImageTarget _target;

    /// <summary>The owner. If it is destroyed, images that are still loading are ignored.</summary>
    readonly Component _monoBehaviour;
    readonly Action _onLoadComplete;
    readonly ContentHandleDisposableAdapter _loadingDisposable = new();
    SpriteController _spriteController;

    /// <summary>Whether the old image stays until the next one has loaded. Ignored with a sprite cache.</summary>
    bool _crossfadeOnlyIfSpriteIsNull;

    // A key passes through these three. They are empty if there is none.

    /// <summary>The key that is requested as soon as the target is visible.</summary>
    string nextImagePath = "";

    /// <summary>
    /// The key that was requested last. It stays, so that the same image is not requested again. If that is missing and
    /// has a replacement, this is the key of the replacement.
    /// </summary>
    string oldImagePath = "";

    /// <summary>The key of the image that is shown. It stays in the sprite cache until the next image replaces it.</summary>
    string _currentImageKey = "";

    /// <summary>The key of the image to show if the requested one is missing.</summary>
    string _overrideNotFoundImage = "";

    /// <param name="onLoadComplete">
    /// Called when an image or the placeholder is shown. For an image on this device, it is also called at once, so that
    /// a window does not wait for it.
    /// </param>
    public BaseImageLogic(Image image, Component owner, Action onLoadComplete)
        : this(new ImageTarget(image, spriteRenderer: null), owner, onLoadComplete) { }

    /// <inheritdoc cref="BaseImageLogic(Image, Component, Action)"/>
    public BaseImageLogic(SpriteRenderer spriteRenderer, Component owner, Action onLoadComplete)
        : this(new ImageTarget(image: null, spriteRenderer), owner, onLoadComplete) { }

    BaseImageLogic(ImageTarget target, Component owner, Action onLoadComplete)
    {
        _target = target;
        _monoBehaviour = owner;
        _onLoadComplete = onLoadComplete;
    }

    public void SetSpriteController(SpriteController spriteController) => _spriteController = spriteController;

    public void SetCrossfadeMode(bool crossfadeOnlyIfSpriteIsNull) =>
        _crossfadeOnlyIfSpriteIsNull = crossfadeOnlyIfSpriteIsNull;

    public void SetDefaultImage(string newImageKey) => _overrideNotFoundImage = newImageKey ?? "";

    public bool IsReady() => _target.Component;

    /// <summary>
    /// Shows the image with this key or content reference. For any other value, shows the placeholder, and not the
    /// image from <see cref="SetDefaultImage"/>. A hidden target loads the image when it becomes visible.
    /// </summary>
    public void SetOutput(object obj)
    {
        string key = obj switch
        {
            ContentReference reference => reference.RuntimeKey,
            string text => text,
            _ => "",
        };
        bool isVisible = IsReady() && _target.Component.Object.ActiveInHierarchy;
        // Applies an empty key even to a hidden target, so that the target does not reappear with its old image.
        bool removesImage = key == "" && oldImagePath != "";
        if (isVisible || removesImage)
            LoadImage(key);
        else
            nextImagePath = key != oldImagePath ? key : "";
    }

    protected void LoadImage(string newImage)
    {
        nextImagePath = "";
        if (newImage == "")
        {
            oldImagePath = "";
            ShowNotFound();
            return;
        }
        if (newImage == oldImagePath)
            return;

        oldImagePath = newImage; // Images that were requested earlier are ignored when they have loaded.
        if (_spriteController != null)
        {
            if (!_spriteController.IsSpriteInCache(newImage))
                _target.Hide();
            _spriteController.LoadSprite(newImage, SpriteLoaded, SpriteFailed);
            return;
        }

        bool keepsOldImage = _crossfadeOnlyIfSpriteIsNull && _target.Sprite != null;
        if (!keepsOldImage)
            _target.Hide();

        var task = ResourceManager.Instance.Load<Sprite>(newImage);
        task.OnLoadComplete += done => DirectLoadCompleted(done, newImage);
        if (task.IsDownloaded)
            _onLoadComplete?.Invoke();
    }

    void SpriteLoaded(string key)
    {
        if (!IsStillWanted(key))
            return; // There is nothing to release, because only GetSprite counts an image as used.

        string before = _currentImageKey;
        Show(key, _spriteController.GetSprite(key));
        if (before != "")
            _spriteController.ReleaseSprite(before);
    }

    void SpriteFailed(string key)
    {
        if (IsStillWanted(key))
            ShowReplacement(key);
    }

    void DirectLoadCompleted(ResourceTask<Sprite> task, string key)
    {
        if (!IsStillWanted(key))
        {
            task.Release();
            return;
        }
        if (task.Handle.Result is not { } sprite)
        {
            ShowReplacement(key);
            return;
        }
        Show(key, sprite);
        _loadingDisposable.SetHandle(task.Handle);
    }

    bool IsStillWanted(string key) => key == oldImagePath && _monoBehaviour && IsReady();

    void Show(string key, Sprite sprite)
    {
        _currentImageKey = key;
        _target.Sprite = sprite;
        _target.Appear();
        _onLoadComplete?.Invoke();
    }

    void ShowReplacement(string key)
    {
        if (_overrideNotFoundImage != "" && _overrideNotFoundImage != key)
            SetOutput(_overrideNotFoundImage);
        else
            ShowNotFound();
    }

    void ShowNotFound()
    {
        if (!IsReady())
            return;
        _target.Sprite = UiTheme.GetPicture(IMAGE_NOT_FOUND_PATH);
        _target.Appear();
        _onLoadComplete?.Invoke();
    }

    // ---- called by the owner ----

    public void OnOwnerEnable()
    {
        if (nextImagePath != "")
            LoadImage(nextImagePath);
        else if (IsReady() && _target.Sprite == null)
            _target.Hide();
    }

    /// <summary>Shows later images in another control. An image that has already loaded stays in the old one.</summary>
    public void SetImage(Image newImage)
    {
        _target.SetImage(newImage);
        OnOwnerEnable();
    }

    public void OnOwnerDestroy()
    {
        _target.StopFading();
        if (_currentImageKey != "")
            _spriteController?.ReleaseSprite(_currentImageKey);
        _currentImageKey = "";
        _loadingDisposable.Dispose();
    }
}
