/*
 * Lets callers create objects without using the container; the abstract Factory classes with the
 * same type parameters implement these interfaces through CreateProduct.
 */
namespace Korvo.Engine;

/// <summary>Creates objects. The interfaces below do the same with one to six arguments.</summary>
public interface IFactory<out T>
{
    T Create();
}

public interface IFactory<in P1, out T>
{
    T Create(P1 p1);
}

public interface IFactory<in P1, in P2, out T>
{
    /// <summary>
    /// In the Factory classes, arguments are matched by type, so if both are strings, p1 goes to
    /// the first string parameter without an id.
    /// </summary>
    T Create(P1 p1, P2 p2);
}

public interface IFactory<in P1, in P2, in P3, out T>
{
    T Create(P1 p1, P2 p2, P3 p3);
}

public interface IFactory<in P1, in P2, in P3, in P4, out T>
{
    T Create(P1 p1, P2 p2, P3 p3, P4 p4);
}

public interface IFactory<in P1, in P2, in P3, in P4, in P5, out T>
{
    T Create(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5);
}

public interface IFactory<in P1, in P2, in P3, in P4, in P5, in P6, out T>
{
    T Create(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5, P6 p6);
}
