namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>Releases a content operation when this object is disposed, or when another operation replaces it.</summary>
public sealed class ContentHandleDisposableAdapter(ContentHandle handle = null) : IDisposable
{
    ContentHandle _handle = handle;

    public void SetHandle(ContentHandle handle)
    {
        Dispose();
        _handle = handle;
    }

    public void Dispose()
    {
        if (_handle.IsValid())
            _handle.Release();
    }
}
