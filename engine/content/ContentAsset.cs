namespace Korvo.Engine;

/// <summary>A loaded asset, or one on its way, shared by all who asked for it.</summary>
sealed class ContentAsset(string address, Type type, Action<ContentAsset> forget)
{
    readonly List<Action<object, Exception>> _waiting = [];
    IContentLoader _loader;
    object _value;
    bool _isLoaded;
    int _holds;

    public string Address => address;
    public Type Type => type;
    public ContentTransfer Transfer { get; set; } = ContentTransfer.None;

    /// <summary>Takes a hold and tells, in a later frame, how the load went.</summary>
    public void Hold(Action<object, Exception> loaded)
    {
        _holds++;
        if (_isLoaded)
            ContentSystem.Later(() => loaded(_value, null));
        else
            _waiting.Add(loaded);
    }

    public void LetGo()
    {
        _holds--;
        if (_holds > 0)
            return;
        forget(this);
        if (_isLoaded)
            Unload();
    }

    public void Loaded(IContentLoader loader, object value, Exception error)
    {
        _loader = loader;
        _value = value;
        _isLoaded = error == null;
        // A failed load is forgotten, so that the next request tries again.
        if (error != null)
            forget(this);
        else if (_holds == 0)
            Unload();
        foreach (var loaded in _waiting)
            loaded(value, error);
        _waiting.Clear();
    }

    /// <summary>Ends the asset although somebody may still hold it; those who wait for it hear nothing more.</summary>
    public void Drop()
    {
        _waiting.Clear();
        _holds = 0;
        if (_isLoaded)
            Unload();
    }

    void Unload()
    {
        if (_value == null)
            return;
        _loader.Unload(_value);
        _value = null;
    }
}
