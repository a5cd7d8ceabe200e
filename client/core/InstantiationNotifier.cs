namespace Korvo.Core;

using Korvo.Engine;

/// <summary>The common base class of all notifiers, without the type parameter.</summary>
public abstract class InstantiationNotifier : Component;

/// <summary>
/// A scene component that stores itself in a reactive property when it is created. Services that exist earlier can
/// observe this property.
/// </summary>
public abstract class InstantiationNotifier<T> : InstantiationNotifier
    where T : InstantiationNotifier<T>
{
    [Inject]
    void InjectReactiveNotifier(SpecialReactiveProperty<T> notifier) => notifier.Value = (T)this;
}
