namespace Korvo.Engine;

/// <summary>
/// Creates objects that need services as well as arguments. An empty class is enough to define one: <c>class Factory :
/// Factory&lt;ItemDto, Item&gt;;</c>. The products belong to the caller, not to the container.
/// </summary>
public abstract class Factory
{
    internal Container Container;

    /// <summary>Binds the services of each product in its own child container. Null if there is none.</summary>
    internal Type Installer;

    private protected T Make<T>(params ReadOnlySpan<object> arguments) =>
        Installer == null ? (T)Container.Create(typeof(T), arguments) : Container.CreateInside<T>(Installer, arguments);

    private protected static object Given<P>(P argument) => argument == null ? new NoValue(typeof(P)) : argument;
}

public abstract class Factory<T> : Factory, IFactory<T>
{
    public virtual T Create() => Make<T>();
}

public abstract class Factory<P1, T> : Factory, IFactory<P1, T>
{
    public virtual T Create(P1 p1) => Make<T>(Given(p1));
}

public abstract class Factory<P1, P2, T> : Factory, IFactory<P1, P2, T>
{
    public virtual T Create(P1 p1, P2 p2) => Make<T>(Given(p1), Given(p2));
}

public abstract class Factory<P1, P2, P3, T> : Factory, IFactory<P1, P2, P3, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3) => Make<T>(Given(p1), Given(p2), Given(p3));
}

public abstract class Factory<P1, P2, P3, P4, T> : Factory, IFactory<P1, P2, P3, P4, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3, P4 p4) => Make<T>(Given(p1), Given(p2), Given(p3), Given(p4));
}

public abstract class Factory<P1, P2, P3, P4, P5, T> : Factory, IFactory<P1, P2, P3, P4, P5, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) =>
        Make<T>(Given(p1), Given(p2), Given(p3), Given(p4), Given(p5));
}

public abstract class Factory<P1, P2, P3, P4, P5, P6, T> : Factory, IFactory<P1, P2, P3, P4, P5, P6, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5, P6 p6) =>
        Make<T>(Given(p1), Given(p2), Given(p3), Given(p4), Given(p5), Given(p6));
}
