namespace Korvo.GOHelpers;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Disposes subscriptions and timers together with the scene object that they belong to.</summary>
public sealed class GODestroyCatcher : Component
{
    readonly CompositeDisposable _compositeDisposable = new();

    public void AddDisposable(IDisposable disposable) => _compositeDisposable.Add(disposable);

    protected override void LetGo() => _compositeDisposable.Dispose();
}
