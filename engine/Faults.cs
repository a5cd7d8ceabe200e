namespace Korvo.Engine;

/// <summary>Where a failure goes that must not take anything else down with it. The game's log listens here.</summary>
public static class Faults
{
    static readonly HashSet<string> Missed = [];

    /// <summary>Hears each failure and, if known, what was being done.</summary>
    public static event Action<Exception, string> Reported;

    public static void Report(Exception error, string during = null)
    {
        if (Reported == null)
            Console.Error.WriteLine($"{during ?? "Unexpected failure"}: {error}");
        else
            Reported(error, during);
    }

    /// <summary>Runs one of several callbacks: if it throws, the others still get their turn.</summary>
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

    /// <summary>Raises an event: if one handler throws, the others still hear it.</summary>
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

    /// <inheritdoc cref="Raise{T}"/>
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

    /// <inheritdoc cref="Raise{T}"/>
    public static void Raise(Action handlers, string during = null)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            Guard(handler, during);
    }

    /// <summary>Reports that something is not there, once however often it is asked for.</summary>
    public static void Missing(string sentence)
    {
        bool isNew;
        lock (Missed)
            isNew = Missed.Add(sentence); // templates are read on other threads too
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
