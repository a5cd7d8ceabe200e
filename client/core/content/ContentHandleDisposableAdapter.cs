namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>Holds one content operation and gives it back when disposed or replaced.</summary>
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
