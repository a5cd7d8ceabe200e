namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// Shows pictures by key in one image, or in the world. The image is unseen until its first picture has come and then fades in; of
/// several keys only the last one counts. What is missing is replaced, so that whoever waits for the picture waits no
/// longer.
/// </summary>
public class BaseImageLogic(Image image, Component owner, Action onLoadComplete)
{
    public const string IMAGE_NOT_FOUND_PATH = Skin.MissingPicture;
    const float FadeTime = 0.25f;

    readonly ContentHandleDisposableAdapter _loadingDisposable = new();
    readonly Component _monoBehaviour = owner;
    readonly Action _onLoadComplete = onLoadComplete;
    readonly SpriteRenderer _spriteRenderer;
    Image _img = image;
    SpriteController _spriteController;
    Tween _alphaTimer;
    bool _crossfadeOnlyIfSpriteIsNull;
    bool isCrossFadeUsed;

    /// <summary>The last picture that was asked for. It may still be loading.</summary>
    string oldImagePath = "";

    /// <summary>Loaded as soon as the image can be seen.</summary>
    string nextImagePath = "";

    /// <summary>Held in the cache of sprites until the next picture takes its place.</summary>
    string _currentImageKey = "";

    /// <summary>Shown in place of a missing picture.</summary>
    string _overrideNotFoundImage = "";

    public BaseImageLogic(SpriteRenderer spriteRenderer, Component owner, Action onLoadComplete)
        : this((Image)null, owner, onLoadComplete) => _spriteRenderer = spriteRenderer;

    Component Target => _spriteRenderer is null ? _img : _spriteRenderer;

    Sprite Picture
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

    bool IsSeen => Target && Target.Object.ActiveInHierarchy;

    /// <summary>
    /// Takes a key or a content reference; anything else is a missing picture. A hidden image loads when it appears.
    /// </summary>
    public void SetOutput(object obj)
    {
        string key = obj switch
        {
            ContentReference reference => reference.RuntimeKey,
            string text => text,
            _ => "",
        };
        // No key needs no load, and the picture before must not come back with the image.
        if (IsSeen || key == "" && oldImagePath != "")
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
        oldImagePath = newImage;
        bool isNew = _spriteController == null || !_spriteController.IsSpriteInCache(newImage);
        if (isNew && (Picture == null || !_crossfadeOnlyIfSpriteIsNull))
            Hide();
        if (_spriteController != null)
        {
            if (_spriteController.LoadSprite(newImage, SpriteLoaded, SpriteFailed) && isNew)
                Hide();
            return;
        }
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
        Picture = sprite;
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
        Picture = Skin.Picture(IMAGE_NOT_FOUND_PATH);
        Appear();
        _onLoadComplete?.Invoke();
    }

    // ---- fading ----

    void Hide()
    {
        isCrossFadeUsed = true;
        SetAlpha(0, true);
    }

    void Appear()
    {
        if (!isCrossFadeUsed)
            return;
        isCrossFadeUsed = false;
        SetAlpha(1, false);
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

    // ---- called by the _monoBehaviour ----

    public void OnOwnerEnable()
    {
        if (nextImagePath != "")
            LoadImage(nextImagePath);
        else if (Target && Picture == null)
            Hide();
    }

    /// <summary>Goes on with another image.</summary>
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
