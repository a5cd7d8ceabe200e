namespace Korvo.LocalServer;

using System.Reflection;

/// <summary>Everything that the server can answer, show and do, gathered from the marked methods.</summary>
public sealed class Rulebook
{
    public static readonly Rulebook Game = new();

    internal readonly Dictionary<string, RequestRule> Requests = [];
    internal readonly Dictionary<RemoteEventName, Func<Turn, object>> Views = [];
    internal readonly Dictionary<string, MethodInfo> Timers = [];
    internal readonly List<(Type Kind, MethodInfo Method)> Listeners = [];
    internal readonly List<(Type Kind, MethodInfo Method)> LastListeners = [];
    internal readonly Dictionary<ItemType, Action<Turn, ShortItemDto>> Givers = [];
    internal readonly Dictionary<string, Action<Turn, string[]>> Commands = [];
    internal readonly List<Func<Turn, IEnumerable<ChatChannel>>> Channels = [];
    internal readonly Type[] SharedKinds;

    /// <param name="more">Rules and shared records of a test. Their requests take the place of the game's.</param>
    public Rulebook(params Type[] more)
    {
        // In an order that no build changes, since listeners may draw random numbers.
        Type[] types =
        [
            .. typeof(Rulebook).Assembly.GetTypes().OrderBy(type => type.FullName, StringComparer.Ordinal),
            .. more,
        ];
        SharedKinds = Array.FindAll(types, type => type.IsSubclassOf(typeof(SharedRecord)));
        const BindingFlags own =
            BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var type in types)
        foreach (var method in type.GetMethods(own))
        foreach (var mark in method.GetCustomAttributes())
        {
            if (mark is RequestAttribute replacing && more.Contains(type))
                Requests.Remove(replacing.Name.ToString());
            Add(method, mark);
        }
    }

    internal static void Call(MethodInfo method, params object[] arguments) =>
        method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, arguments, null);

    void Add(MethodInfo method, Attribute mark)
    {
        switch (mark)
        {
            case RequestAttribute request:
                Requests.Add(request.Name.ToString(), new(method, request));
                break;
            case ViewAttribute view:
                Views.Add(view.Name, method.CreateDelegate<Func<Turn, object>>());
                break;
            case DueAttribute due:
                Timers.Add(due.Name, method);
                break;
            case HearsAttribute hears:
                (hears.Last ? LastListeners : Listeners).Add((method.GetParameters()[1].ParameterType, method));
                break;
            case GivesAttribute gives:
                Givers.Add(gives.Kind, method.CreateDelegate<Action<Turn, ShortItemDto>>());
                break;
            case OpensChannelsAttribute:
                Channels.Add(method.CreateDelegate<Func<Turn, IEnumerable<ChatChannel>>>());
                break;
            case CommandAttribute command:
                Commands.Add(command.Name, method.CreateDelegate<Action<Turn, string[]>>());
                break;
        }
    }
}
