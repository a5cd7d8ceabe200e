namespace Korvo.Game.Controllers;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>One picture of the cache: its load, who waits for it, and how many show it.</summary>
public sealed class SpriteInfo : IDisposable
{
    string _spriteKey;
    ResourceTask<Sprite> _spriteLoadTask;

    /// <summary>Icons come with the program and need no load.</summary>
    Sprite _builtIn;
    Action<string> _onSpriteLoadComplete;
    Action<string> _onSpriteLoadFailed;

    public int RefferenceCount { get; private set; }
    public bool IsDownloading { get; private set; }
    public bool IsLoaded =>
        _builtIn != null
        || _spriteLoadTask != null
            && _spriteLoadTask.Handle.IsValid()
            && _spriteLoadTask.Handle.Status == ContentStatus.Succeeded;

    /// <summary>False if the picture is there: then the answer has come already.</summary>
    public bool StartDownload(string spriteKey, Action<string> loadDelegate, Action<string> failDelegate)
    {
        if (_spriteKey != spriteKey && Skin.HasPicture(spriteKey))
        {
            _spriteKey = spriteKey;
            _builtIn = Skin.Picture(spriteKey);
        }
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
        _spriteKey = spriteKey;
        IsDownloading = true;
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
        Faults.Raise(waiting, _spriteKey, "A picture has loaded");
    }

    public Sprite GetSprite()
    {
        if (!IsLoaded)
            return null;
        RefferenceCount++;
        return _builtIn ?? _spriteLoadTask.Handle.Result;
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
