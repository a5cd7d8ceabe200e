namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// Shows images by their keys, in a window or in the world. The target is invisible until its first image has loaded,
/// and then fades in. A new request replaces the previous one. If an image is missing, a placeholder is shown, so that
/// nothing waits for the image any longer.
/// </summary>
public class BaseImageLogic(Image image, Component owner, Action onLoadComplete)
{
    public const string IMAGE_NOT_FOUND_PATH = UiTheme.MissingPicture;
    const float FadeTime = 0.25f;

    readonly ContentHandleDisposableAdapter _loadingDisposable = new();

    /// <summary>If it is destroyed, images that are still loading are ignored.</summary>
    readonly Component _monoBehaviour = owner;
    readonly Action _onLoadComplete = onLoadComplete;
    readonly SpriteRenderer _spriteRenderer;
    Image _img = image;
    SpriteController _spriteController;
    Tween _alphaTimer;

    /// <summary>Whether the old image stays until the next one has loaded. Ignored with a sprite cache.</summary>
    bool _crossfadeOnlyIfSpriteIsNull;

    /// <summary>Whether the target is invisible until its next image fades in.</summary>
    bool isCrossFadeUsed;

    /// <summary>The key of the newest request, despite the name. The image may still be loading.</summary>
    string oldImagePath = "";

    /// <summary>The key of the image that loads as soon as the target is visible.</summary>
    string nextImagePath = "";

    /// <summary>The key of the current image. It stays in the sprite cache until the next image replaces it.</summary>
    string _currentImageKey = "";

    /// <summary>The key of the image to show if the requested one is missing.</summary>
    string _overrideNotFoundImage = "";

    public BaseImageLogic(SpriteRenderer spriteRenderer, Component owner, Action onLoadComplete)
        : this((Image)null, owner, onLoadComplete) => _spriteRenderer = spriteRenderer;

    Component Target => _spriteRenderer is null ? _img : _spriteRenderer;

    Sprite CurrentSprite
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

    public void SetSpriteController(SpriteController spriteController) => _spriteController = spriteController;

    public void SetCrossfadeMode(bool crossfadeOnlyIfSpriteIsNull) =>
        _crossfadeOnlyIfSpriteIsNull = crossfadeOnlyIfSpriteIsNull;

    public void SetDefaultImage(string newImageKey) => _overrideNotFoundImage = newImageKey ?? "";

    public bool IsReady() => Target;

    bool IsTargetVisible => Target && Target.Object.ActiveInHierarchy;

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
        // Applies an empty key even to a hidden target, so that the target does not reappear with its old image.
        if (IsTargetVisible || key == "" && oldImagePath != "")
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
                Hide();
            _spriteController.LoadSprite(newImage, SpriteLoaded, SpriteFailed);
            return;
        }

        bool keepsOldImage = _crossfadeOnlyIfSpriteIsNull && CurrentSprite != null;
        if (!keepsOldImage)
            Hide();

        // An image on this device is reported right away, so that the window does not wait for it. Show reports it
        // again.
        var task = ResourceManager.Instance.Load<Sprite>(newImage);
        task.OnLoadComplete += done => DirectLoadCompleted(done, newImage);
        if (task.IsDownloaded)
            _onLoadComplete?.Invoke();
    }

    void SpriteLoaded(string key)
    {
        if (key != oldImagePath || !_monoBehaviour || !Target)
            return;
        string before = _currentImageKey;
        Show(key, _spriteController.GetSprite(key));
        if (before != "")
            _spriteController.ReleaseSprite(before);
    }

    void SpriteFailed(string key)
    {
        if (key == oldImagePath && _monoBehaviour)
            ShowReplacement(key);
    }

    void DirectLoadCompleted(ResourceTask<Sprite> task, string key)
    {
        if (key != oldImagePath || !_monoBehaviour || !Target)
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

    void Show(string key, Sprite sprite)
    {
        _currentImageKey = key;
        CurrentSprite = sprite;
        Appear();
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
        if (!Target)
            return;
        CurrentSprite = UiTheme.GetPicture(IMAGE_NOT_FOUND_PATH);
        Appear();
        _onLoadComplete?.Invoke();
    }

    // ---- fading ----

    void Hide()
    {
        isCrossFadeUsed = true;
        SetAlpha(0, isInstant: true);
    }

    void Appear()
    {
        if (!isCrossFadeUsed)
            return;
        isCrossFadeUsed = false;
        SetAlpha(1, isInstant: false);
    }

    void SetAlpha(float alpha, bool isInstant)
    {
        _alphaTimer?.Kill();
        if (isInstant)
            Alpha = alpha;
        else
            _alphaTimer = Tween
                .To(() => Alpha, a => Alpha = a, alpha, FadeTime, Ease.Linear)
                .Unscaled()
                .OwnedBy(Target);
    }

    // ---- called by the owner ----

    public void OnOwnerEnable()
    {
        if (nextImagePath != "")
            LoadImage(nextImagePath);
        else if (Target && CurrentSprite == null)
            Hide();
    }

    /// <summary>Continues with another image control.</summary>
    public void SetImage(Image newImage)
    {
        _img = newImage;
        OnOwnerEnable();
    }

    public void OnOwnerDestroy()
    {
        _alphaTimer?.Kill();
        if (_currentImageKey != "")
            _spriteController?.ReleaseSprite(_currentImageKey);
        _currentImageKey = "";
        _loadingDisposable.Dispose();
    }
}
