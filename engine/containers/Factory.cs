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

    private protected T CreateProduct<T>(params ReadOnlySpan<object> arguments) =>
        Installer == null
            ? (T)Container.Create(typeof(T), arguments)
            : Container.CreateInChildContainer<T>(Installer, arguments);

    private protected static object WrapArgument<P>(P argument) =>
        argument == null ? new NullArgument(typeof(P)) : argument;
}

public abstract class Factory<T> : Factory, IFactory<T>
{
    public virtual T Create() => CreateProduct<T>();
}

public abstract class Factory<P1, T> : Factory, IFactory<P1, T>
{
    public virtual T Create(P1 p1) => CreateProduct<T>(WrapArgument(p1));
}

public abstract class Factory<P1, P2, T> : Factory, IFactory<P1, P2, T>
{
    public virtual T Create(P1 p1, P2 p2) => CreateProduct<T>(WrapArgument(p1), WrapArgument(p2));
}

public abstract class Factory<P1, P2, P3, T> : Factory, IFactory<P1, P2, P3, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3) =>
        CreateProduct<T>(WrapArgument(p1), WrapArgument(p2), WrapArgument(p3));
}

public abstract class Factory<P1, P2, P3, P4, T> : Factory, IFactory<P1, P2, P3, P4, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3, P4 p4) =>
        CreateProduct<T>(WrapArgument(p1), WrapArgument(p2), WrapArgument(p3), WrapArgument(p4));
}

public abstract class Factory<P1, P2, P3, P4, P5, T> : Factory, IFactory<P1, P2, P3, P4, P5, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) =>
        CreateProduct<T>(WrapArgument(p1), WrapArgument(p2), WrapArgument(p3), WrapArgument(p4), WrapArgument(p5));
}

public abstract class Factory<P1, P2, P3, P4, P5, P6, T> : Factory, IFactory<P1, P2, P3, P4, P5, P6, T>
{
    public virtual T Create(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5, P6 p6) =>
        CreateProduct<T>(
            WrapArgument(p1),
            WrapArgument(p2),
            WrapArgument(p3),
            WrapArgument(p4),
            WrapArgument(p5),
            WrapArgument(p6)
        );
}
