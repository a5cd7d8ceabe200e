namespace Korvo.Core;

using Korvo.Engine;

/// <summary>The common base of scene components that announce themselves.</summary>
public abstract class InstantiationNotifier : Component;

/// <summary>
/// A scene component that services cannot be given, because it is made later: they follow the holder that it puts
/// itself into.
/// </summary>
public abstract class InstantiationNotifier<T> : InstantiationNotifier
    where T : InstantiationNotifier<T>
{
    [Inject]
    void InjectReactiveNotifier(SpecialReactiveProperty<T> notifier) => notifier.Value = (T)this;
}
