namespace Korvo.Engine;

/// <summary>Receives errors that must not stop the rest of the game, and passes them to the game's log.</summary>
public static class Faults
{
    static readonly HashSet<string> Missed = [];

    /// <summary>Raised for each error, with a description of the failed operation or null.</summary>
    public static event Action<Exception, string> Reported;

    public static void Report(Exception error, string during = null)
    {
        if (Reported == null)
            Console.Error.WriteLine($"{during ?? "Unexpected failure"}: {error}");
        else
            Reported(error, during);
    }

    /// <summary>Runs a callback. Its exceptions are reported, not thrown, so that other callbacks still run.</summary>
    public static void Guard(Action action, string during = null)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Report(e, during);
        }
    }

    /// <summary>Raises an event. If a handler throws, the error is reported, and the others are still called.</summary>
    public static void Raise<T>(Action<T> handlers, T argument, string during = null)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(argument);
            }
            catch (Exception e)
            {
                Report(e, during);
            }
    }

    /// <inheritdoc cref="InvokeHandlers{T}"/>
    public static void Raise<T1, T2>(Action<T1, T2> handlers, T1 first, T2 second, string during = null)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(first, second);
            }
            catch (Exception e)
            {
                Report(e, during);
            }
    }

    /// <inheritdoc cref="InvokeHandlers{T}"/>
    public static void Raise(Action handlers, string during = null)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            Guard(handler, during);
    }

    /// <summary>Reports that something does not exist. The same message is reported only once.</summary>
    public static void Missing(string sentence)
    {
        bool isNew;
        lock (Missed)
            isNew = Missed.Add(sentence); // Templates are also loaded on other threads.
        if (isNew)
            Report(new KeyNotFoundException(sentence));
    }

    internal static void Reset()
    {
        Reported = null;
        lock (Missed)
            Missed.Clear();
    }
}
