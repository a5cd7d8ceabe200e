/*
 * Hands out pooled components through Create, in variants for zero to four values. Each Create
 * takes an instance from the base class, which reuses an idle one or instantiates the template,
 * and then calls OnSpawned on it. The way back does not pass through here: the component raises
 * its return signal, and the base class calls OnDespawned and queues it again.
 */
namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// A factory that reuses components from a pool. The versions with more type parameters pass values to the component.
/// </summary>
[Unused]
public class ComponentPoolFactory<T>(Container container, Template template, int startSize, Transform parent)
    : ComponentPoolFactoryBase<T>(container, template, startSize, parent),
        IFactory<T>
    where T : Component, IPoolFactoryReady
{
    /// <summary>
    /// With a startSize of 2, the first two calls use the prepared instances. A third call creates
    /// a new one if none has been returned by then, so a call does not fail because the pool is
    /// empty.
    /// </summary>
    public T Create()
    {
        var instance = Take();
        // Take returns an inactive instance and nothing here activates it, so OnSpawned has to
        // show it.
        instance.OnSpawned();
        return instance;
    }
}

public class ComponentPoolFactory<P1, T>(Container container, Template template, int startSize, Transform parent)
    : ComponentPoolFactoryBase<T>(container, template, startSize, parent),
        IFactory<P1, T>
    where T : Component, IPoolFactoryReady<P1>
{
    public T Create(P1 p1)
    {
        var instance = Take();
        // Runs for new and reused instances alike, so OnSpawned must overwrite whatever the
        // previous use left behind.
        instance.OnSpawned(p1);
        return instance;
    }
}

[Unused]
public class ComponentPoolFactory<P1, P2, T>(Container container, Template template, int startSize, Transform parent)
    : ComponentPoolFactoryBase<T>(container, template, startSize, parent),
        IFactory<P1, P2, T>
    where T : Component, IPoolFactoryReady<P1, P2>
{
    public T Create(P1 p1, P2 p2)
    {
        var instance = Take();
        instance.OnSpawned(p1, p2);
        return instance;
    }
}

public class ComponentPoolFactory<P1, P2, P3, T>(
    Container container,
    Template template,
    int startSize,
    Transform parent
) : ComponentPoolFactoryBase<T>(container, template, startSize, parent), IFactory<P1, P2, P3, T>
    where T : Component, IPoolFactoryReady<P1, P2, P3>
{
    public T Create(P1 p1, P2 p2, P3 p3)
    {
        var instance = Take();
        instance.OnSpawned(p1, p2, p3);
        return instance;
    }
}

/// <summary>
/// The last value must be an enum, which the other variants do not require.
/// </summary>
public class ComponentPoolFactory<P1, P2, P3, P4, T>(
    Container container,
    Template template,
    int startSize,
    Transform parent
) : ComponentPoolFactoryBase<T>(container, template, startSize, parent), IFactory<P1, P2, P3, P4, T>
    where T : Component, IPoolFactoryReady<P1, P2, P3, P4>
    where P4 : Enum
{
    public T Create(P1 p1, P2 p2, P3 p3, P4 p4)
    {
        var instance = Take();
        instance.OnSpawned(p1, p2, p3, p4);
        return instance;
    }
}
