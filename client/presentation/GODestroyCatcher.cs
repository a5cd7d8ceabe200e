namespace Korvo.GOHelpers;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Ends what belongs to a scene object when the object is destroyed.</summary>
public sealed class GODestroyCatcher : Component
{
    readonly CompositeDisposable _compositeDisposable = new();

    public void AddDisposable(IDisposable disposable) => _compositeDisposable.Add(disposable);

    protected override void LetGo() => _compositeDisposable.Dispose();
}
