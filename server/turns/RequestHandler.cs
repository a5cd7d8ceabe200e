namespace Korvo.LocalServer;

using System.Reflection;
using Newtonsoft.Json;

/// <summary>Reads one kind of request, calls its method, and creates its errors.</summary>
sealed class RequestHandler(MethodInfo method, RequestAttribute mark)
{
    readonly Type _request = method.GetParameters()[1].ParameterType;

    readonly Type _refusal = GetReplyType(method.ReturnType, mark);

    public RequestAttribute Attribute => mark;

    /// <summary>The type of the reply that contains an error. If there are several types, the first one.</summary>
    static Type GetReplyType(Type answer, RequestAttribute mark)
    {
        if (answer == typeof(void) || mark.IsRefusedPlainly)
            return typeof(RemoteModel);
        bool answersInSeveral = answer == typeof(RemoteModel);
        return answersInSeveral && RemoteEvents.Requests[mark.Name].Replies is [var first, ..] ? first : answer;
    }

    /// <summary>Returns null if the text is not a valid request.</summary>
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

    /// <summary>Errors have the same type as the normal reply.</summary>
    public RemoteModel CreateError(string error)
    {
        var reply = (RemoteModel)Activator.CreateInstance(_refusal)!; // null only for Nullable types
        reply.Error = error;
        return reply;
    }
}
