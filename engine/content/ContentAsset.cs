namespace Korvo.Engine;

/// <summary>An asset that is loaded or loading. All its users share it, and the last one unloads it.</summary>
sealed class ContentAsset(string address, Type type, Action<ContentAsset> removeFromCache)
{
    readonly List<Action<object, Exception>> _callbacks = [];
    IContentLoader _loader;
    object _value;
    bool _isLoaded;
    int _referenceCount;

    public string Address => address;
    public Type Type => type;
    public ContentTransfer Transfer { get; set; } = ContentTransfer.None;

    /// <summary>Adds a reference. The callback receives the asset or the error, always in a later frame.</summary>
    public void Acquire(Action<object, Exception> onLoaded)
    {
        _referenceCount++;
        if (_isLoaded)
            Clock.NextFrame(() => onLoaded(_value, null));
        else
            _callbacks.Add(onLoaded); // Still loading, because an asset that has failed is no longer in the cache.
    }

    public void Release()
    {
        _referenceCount--;
        if (_referenceCount > 0)
            return;
        removeFromCache(this); // Does not remove a newer asset with the same address.
        if (_isLoaded)
            Unload();
    }

    public void CompleteLoading(IContentLoader loader, object value, Exception error)
    {
        _loader = loader;
        _value = value;
        _isLoaded = error == null;
        // A failed load is not cached, so that the next request tries again.
        if (error != null)
            removeFromCache(this);
        else if (_referenceCount == 0)
            Unload();

        // Callers that have released the asset meanwhile ignore this.
        foreach (var loaded in _callbacks)
            loaded(value, error);
        _callbacks.Clear();
    }

    /// <summary>
    /// Unloads the asset even if it is still referenced. Callbacks that wait for it are not called. Those that
    /// <see cref="Acquire"/> has scheduled were cancelled by the restart of the game.
    /// </summary>
    public void ForceUnload()
    {
        _callbacks.Clear();
        _referenceCount = 0; // An asset that is still loading is unloaded when it arrives.
        if (_isLoaded)
            Unload();
    }

    void Unload()
    {
        _isLoaded = false;
        if (_value != null)
            _loader.Unload(_value);
        _value = null;
    }
}
