namespace Korvo.Engine;

/// <summary>Receives errors that must not stop the rest of the game, and passes them to the game's log.</summary>
public static class Faults
{
    static readonly HashSet<string> ReportedMissing = [];

    /// <summary>Raised for each error, with a description of the failed operation or null.</summary>
    public static event Action<Exception, string> Reported;

    public static void Report(Exception error, string operation = null)
    {
        if (Reported == null)
            Console.Error.WriteLine($"{operation ?? "Unexpected failure"}: {error}");
        else
            Reported(error, operation);
    }

    /// <summary>Runs a callback. Its exceptions are reported, not thrown, so that other callbacks still run.</summary>
    public static void RunSafely(Action action, string operation = null)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Report(e, operation);
        }
    }

    /// <summary>Raises an event. If a handler throws, the error is reported, and the others are still called.</summary>
    /// <param name="operation">For the log: what has failed, or the name of the object that raises the event.</param>
    public static void InvokeHandlers<T>(Action<T> handlers, T argument, string operation = null)
    {
        // RunSafely would need a closure for each handler.
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(argument);
            }
            catch (Exception e)
            {
                Report(e, operation);
            }
    }

    /// <inheritdoc cref="InvokeHandlers{T}"/>
    public static void InvokeHandlers<T1, T2>(Action<T1, T2> handlers, T1 first, T2 second, string operation = null)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(first, second);
            }
            catch (Exception e)
            {
                Report(e, operation);
            }
    }

    /// <inheritdoc cref="InvokeHandlers{T}"/>
    public static void InvokeHandlers(Action handlers, string operation = null)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            RunSafely(handler, operation);
    }

    /// <summary>Reports that something does not exist. The same message is reported only once.</summary>
    public static void ReportMissing(string message)
    {
        bool isNew;
        // Locked, because templates are also loaded on other threads.
        lock (ReportedMissing)
            isNew = ReportedMissing.Add(message);
        if (isNew)
            Report(new KeyNotFoundException(message));
    }

    internal static void Reset()
    {
        Reported = null;
        lock (ReportedMissing)
            ReportedMissing.Clear();
    }
}
