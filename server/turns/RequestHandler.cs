namespace Korvo.LocalServer;

using System.Reflection;
using Newtonsoft.Json;

/// <summary>How one kind of request is read, answered and refused.</summary>
sealed class RequestHandler(MethodInfo method, RequestAttribute mark)
{
    readonly Type _request = method.GetParameters()[1].ParameterType;

    readonly Type _refusal = GetReplyType(method.ReturnType, mark);

    public RequestAttribute Attribute => mark;

    /// <summary>In which record a rule is refused. One that answers in several takes the first of them.</summary>
    static Type GetReplyType(Type answer, RequestAttribute mark)
    {
        if (answer == typeof(void) || mark.IsRefusedPlainly)
            return typeof(RemoteModel);
        bool answersInSeveral = answer == typeof(RemoteModel);
        return answersInSeveral && RemoteEvents.Requests[mark.Name].Replies is [var first, ..] ? first : answer;
    }

    /// <summary>Reads a request; null when the text is no such record.</summary>
    public IRemoteData? Deserialize(string? body)
    {
        try
        {
            return (IRemoteData)Json.Read(new StringReader(body ?? ""), _request);
        }
        catch (Exception e) when (e is JsonException or OverflowException or InvalidCastException)
        {
            return null;
        }
    }

    public RemoteModel Handle(Turn turn, IRemoteData request)
    {
        var reply =
            (RemoteModel?)method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [turn, request], null) ?? new();
        reply.Error ??= ServerError.OK;
        return reply;
    }

    /// <summary>An error comes in the same record as the answer would have.</summary>
    public RemoteModel CreateError(string error)
    {
        var reply = (RemoteModel)Activator.CreateInstance(_refusal)!; // null for a Nullable only
        reply.Error = error;
        return reply;
    }
}
