namespace Korvo.App;

/// <summary>
/// A pooled component that shows itself each time it is handed out; the forms below are told what to show.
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
