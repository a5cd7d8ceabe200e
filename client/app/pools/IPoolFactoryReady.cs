namespace Korvo.App;

/// <summary>
/// A component from a pool. The versions with type parameters receive values each time they are used.
/// </summary>
[Unused]
public interface IPoolFactoryReady : IPoolDespawnable
{
    void OnSpawned();
}

public interface IPoolFactoryReady<in P1> : IPoolDespawnable
{
    void OnSpawned(P1 p1);
}

[Unused]
public interface IPoolFactoryReady<in P1, in P2> : IPoolDespawnable
{
    void OnSpawned(P1 p1, P2 p2);
}

public interface IPoolFactoryReady<in P1, in P2, in P3> : IPoolDespawnable
{
    void OnSpawned(P1 p1, P2 p2, P3 p3);
}

public interface IPoolFactoryReady<in P1, in P2, in P3, in P4> : IPoolDespawnable
{
    void OnSpawned(P1 p1, P2 p2, P3 p3, P4 p4);
}
