namespace Korvo.Extensions;

using Korvo.Engine;
using Korvo.GOHelpers;

public static class DisposableExtensions
{
    /// <summary>Disposes the object when the scene object is destroyed.</summary>
    public static T AddTo<T>(this T disposable, SceneObject go)
        where T : IDisposable
    {
        go.GetOrAddComponent<GODestroyCatcher>().AddDisposable(disposable);
        return disposable;
    }
}
