namespace Korvo.Game.Controllers;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>An image in the cache, with its load task, the waiting callbacks and the number of its users.</summary>
public sealed class SpriteInfo : IDisposable
{
    string _spriteKey;
    ResourceTask<Sprite> _spriteLoadTask;

    /// <summary>The image, if it is part of the program and need not be loaded.</summary>
    Sprite _builtInSprite;
    Action<string> _onSpriteLoadComplete;
    Action<string> _onSpriteLoadFailed;

    public int RefferenceCount { get; private set; }
    public bool IsDownloading { get; private set; }
    public bool IsLoaded =>
        _builtInSprite != null
        || _spriteLoadTask != null
            && _spriteLoadTask.Handle.IsValid()
            && _spriteLoadTask.Handle.Status == ContentStatus.Succeeded;

    /// <summary>Returns whether the caller has to wait. If not, the callback was called at once.</summary>
    public bool StartDownload(string spriteKey, Action<string> loadDelegate, Action<string> failDelegate)
    {
        _spriteKey = spriteKey; // The same in every call.
        if (UiTheme.HasPicture(spriteKey))
            _builtInSprite ??= UiTheme.GetPicture(spriteKey);
        if (IsLoaded)
        {
            loadDelegate?.Invoke(_spriteKey);
            return false;
        }

        _onSpriteLoadComplete += loadDelegate;
        _onSpriteLoadFailed += failDelegate;
        if (IsDownloading)
            return true;

        RefferenceCount = 0;
        IsDownloading = true;
        // If there is an older task, it has failed, and contains nothing to release.
        _spriteLoadTask = ResourceManager.Instance.Load<Sprite>(spriteKey);
        _spriteLoadTask.OnLoadComplete += SpriteLoadTaskOnCompleted;
        return true;
    }

    void SpriteLoadTaskOnCompleted(ResourceTask<Sprite> task)
    {
        IsDownloading = false;
        var waiting = task.Handle.Status == ContentStatus.Succeeded ? _onSpriteLoadComplete : _onSpriteLoadFailed;
        _onSpriteLoadComplete = null;
        _onSpriteLoadFailed = null;
        Faults.InvokeHandlers(waiting, _spriteKey, $"A callback for the picture \"{_spriteKey}\" failed");
    }

    /// <summary>
    /// Returns the image, which the caller must release with <see cref="ReleaseSprite"/>. Null if it is not loaded.
    /// </summary>
    public Sprite GetSprite()
    {
        if (!IsLoaded)
            return null;

        RefferenceCount++;
        return _builtInSprite ?? _spriteLoadTask.Handle.Result;
    }

    public void ReleaseSprite()
    {
        if (IsLoaded)
            RefferenceCount--;
    }

    [Unused]
    public string GetSpriteName() => IsLoaded ? _spriteKey : "";

    [Unused]
    public void PrintDebugInfo() =>
        EngineConsole.Write($"Sprite name: {_spriteKey} IsLoaded: {IsLoaded} Refference: {RefferenceCount}");

    public void Dispose()
    {
        _spriteLoadTask?.Release();
        _spriteLoadTask = null;
    }
}
