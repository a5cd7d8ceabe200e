namespace Korvo.Core.Content;

/// <summary>Releases a content task when this object is disposed.</summary>
public sealed class ResourceTaskDisposableAdapter(ResourceTask task) : IDisposable
{
    public void Dispose() => task.Release();
}
