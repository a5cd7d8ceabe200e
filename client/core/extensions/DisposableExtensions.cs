namespace Korvo.Extensions;

using Korvo.Engine;
using Korvo.GOHelpers;

/// <summary>Ties subscriptions to scene objects.</summary>
public static class DisposableExtensions
{
    /// <summary>Disposes it when the object is destroyed.</summary>
    public static T AddTo<T>(this T disposable, SceneObject go)
        where T : IDisposable
    {
        go.GetOrAdd<GODestroyCatcher>().AddDisposable(disposable);
        return disposable;
    }
}
