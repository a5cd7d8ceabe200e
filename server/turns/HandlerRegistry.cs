/*
 * Builds lookup tables from the attributes on static methods, so that a request, view, timer,
 * event, reward kind or command can be matched to the method that handles it. The constructor
 * collects the types, walks their own static methods and passes each attribute to Register, which
 * chooses the table. Most tables hold typed delegates, while timer and event handlers stay as
 * MethodInfo, the form that Invoke accepts.
 */
namespace Korvo.LocalServer;

using System.Reflection;

/// <summary>All methods that are marked as handlers, found by reflection.</summary>
public sealed class HandlerRegistry
{
    public static readonly HandlerRegistry Default = new();

    internal readonly Dictionary<string, RequestHandler> Requests = [];
    internal readonly Dictionary<RemoteEventName, Func<Turn, object>> Views = [];
    internal readonly Dictionary<string, MethodInfo> TimerHandlers = [];
    internal readonly List<(Type Kind, MethodInfo Method)> EventHandlers = [];
    internal readonly List<(Type Kind, MethodInfo Method)> LastEventHandlers = [];
    internal readonly Dictionary<ItemType, Action<Turn, ShortItemDto>> GrantHandlers = [];
    internal readonly Dictionary<string, Action<Turn, string[]>> Commands = [];
    internal readonly List<Func<Turn, IEnumerable<ChatChannel>>> ChannelProviders = [];
    internal readonly Type[] SharedRecordTypes;

    /// <param name="additionalTypes">Handlers and shared records of a test. They replace the game's requests.</param>
    public HandlerRegistry(params Type[] additionalTypes)
    {
        // Event handlers run in this order. It must be the same in every build, because they can use random numbers.
        Type[] types =
        [
            .. typeof(HandlerRegistry).Assembly.GetTypes().OrderBy(type => type.FullName, StringComparer.Ordinal),
            .. additionalTypes,
        ];
        SharedRecordTypes = Array.FindAll(types, type => type.IsSubclassOf(typeof(SharedRecord)));

        // A marked instance method is passed over without an error, because only static methods
        // are searched.
        const BindingFlags own =
            BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var type in types)
        foreach (var method in type.GetMethods(own))
        foreach (var attribute in method.GetCustomAttributes())
        {
            // Add throws on a name that is already present, so the game's rule must go first. This
            // applies to requests only: an additional type that repeats a view, timer, reward kind
            // or command makes the constructor fail.
            if (attribute is RequestAttribute request && additionalTypes.Contains(type))
                Requests.Remove(request.Name.ToString());
            Register(method, attribute);
        }
    }

    /// <summary>Calls a static method. Its exceptions reach the caller unchanged.</summary>
    internal static object? Invoke(MethodInfo method, params object[] arguments) =>
        method.Invoke(obj: null, BindingFlags.DoNotWrapExceptions, binder: null, arguments, culture: null);

    void Register(MethodInfo method, Attribute attribute)
    {
        // Attributes of other kinds match no case and are ignored.
        switch (attribute)
        {
            case RequestAttribute request:
                Requests.Add(request.Name.ToString(), new(method, request));
                break;
            case ViewAttribute view:
                // The delegate is bound here, so a method with the wrong signature fails while the
                // registry is built, not when a player needs it. A view may return any reference
                // type, but not a struct.
                Views.Add(view.Name, method.CreateDelegate<Func<Turn, object>>());
                break;
            case TimerHandlerAttribute timer:
                TimerHandlers.Add(timer.Name, method);
                break;
            case EventHandlerAttribute handler:
                // The second parameter decides which event the method receives. Several methods
                // may name the same type, since these are lists, and they keep the order in which
                // they were found.
                var eventType = method.GetParameters()[1].ParameterType;
                var handlers = handler.RunsLast ? LastEventHandlers : EventHandlers;
                handlers.Add((eventType, method));
                break;
            case GrantHandlerAttribute grant:
                GrantHandlers.Add(grant.Kind, method.CreateDelegate<Action<Turn, ShortItemDto>>());
                break;
            case ChannelProviderAttribute:
                ChannelProviders.Add(method.CreateDelegate<Func<Turn, IEnumerable<ChatChannel>>>());
                break;
            case CommandAttribute command:
                Commands.Add(command.Name, method.CreateDelegate<Action<Turn, string[]>>());
                break;
        }
    }
}
