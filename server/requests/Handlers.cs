namespace Korvo.LocalServer;

using System.Reflection;

/// <summary>The table of everything the server can answer and show, by event name, gathered from the marked methods.</summary>
public static class Handlers
{
    public static readonly Dictionary<string, RequestRule> Requests = [];
    public static readonly Dictionary<RemoteEventName, Func<Turn, object>> Views = [];

    /// <summary>For requests that are not in the table: there is nothing to do, but the client waits for an answer.</summary>
    public static readonly RequestRule Unknown = RequestRule.Of(((Action<Turn, AnyRequest>)Accept).Method, new(default) { IsOpen = true });

    static Handlers()
    {
        foreach (var type in typeof(Handlers).Assembly.GetTypes())
            foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (method.GetCustomAttribute<RequestAttribute>() is { } request)
                    Requests.Add(request.Name.ToString(), RequestRule.Of(method, request));
                if (method.GetCustomAttribute<ViewAttribute>() is { } view)
                    Views.Add(view.Name, method.CreateDelegate<Func<Turn, object>>());
            }
    }

    static void Accept(Turn turn, AnyRequest request) { }

    sealed class AnyRequest : RemoteRequest;
}

/// <summary>How one kind of request is read, answered and refused.</summary>
public abstract class RequestRule
{
    public bool IsOpen { get; private init; }

    public abstract IRemoteData Read(string body);
    public abstract RemoteModel Answer(Turn turn, IRemoteData request);

    /// <summary>An error comes in the same record as the answer would have.</summary>
    public abstract RemoteModel Refuse(string error);

    internal static RequestRule Of(MethodInfo method, RequestAttribute mark)
    {
        bool isPlain = method.ReturnType == typeof(void);
        var rule = typeof(Typed<,>).MakeGenericType(method.GetParameters()[1].ParameterType, isPlain ? typeof(RemoteModel) : method.ReturnType);
        return (RequestRule)Activator.CreateInstance(rule, method, isPlain, mark.IsOpen);
    }

    sealed class Typed<TRequest, TReply> : RequestRule where TRequest : IRemoteData where TReply : RemoteModel, new()
    {
        readonly Func<Turn, TRequest, TReply> _answer;

        public Typed(MethodInfo method, bool isPlain, bool isOpen)
        {
            IsOpen = isOpen;
            if (!isPlain)
            {
                _answer = method.CreateDelegate<Func<Turn, TRequest, TReply>>();
                return;
            }
            var act = method.CreateDelegate<Action<Turn, TRequest>>();
            _answer = (turn, request) =>
            {
                act(turn, request);
                return new TReply();
            };
        }

        public override IRemoteData Read(string body) =>
            Json.Read<TRequest>(body) is { } request ? request : throw new InvalidDataException("The request is empty.");

        public override RemoteModel Answer(Turn turn, IRemoteData request) => _answer(turn, (TRequest)request);

        public override RemoteModel Refuse(string error) => new TReply { Error = error };
    }
}
