namespace Korvo.LocalServer;

using System.Reflection;
using Newtonsoft.Json;

/// <summary>Reads one kind of request, calls its method, and creates its errors.</summary>
sealed class RequestHandler(MethodInfo method, RequestAttribute attribute)
{
    readonly Type _requestType = method.GetParameters()[1].ParameterType;

    readonly Type _errorReplyType = GetErrorReplyType(method.ReturnType, attribute);

    public RequestAttribute Attribute => attribute;

    /// <summary>Errors have the type of the normal reply. If there are several types, the first one.</summary>
    static Type GetErrorReplyType(Type returnType, RequestAttribute attribute)
    {
        if (returnType == typeof(void) || attribute.UsesPlainErrorReply)
            return typeof(RemoteModel);

        // A method with several types of replies returns their base class.
        bool hasSeveralTypes = returnType == typeof(RemoteModel);
        if (!hasSeveralTypes)
            return returnType;
        var replyTypes = RemoteEvents.Requests[attribute.Name].Replies;
        return replyTypes.Length > 0 ? replyTypes[0] : returnType;
    }

    /// <summary>Returns null if the text is not a valid request.</summary>
    public IRemoteData? Deserialize(string? body)
    {
        try
        {
            return (IRemoteData)Json.Read(new StringReader(body ?? ""), _requestType);
        }
        catch (Exception e) when (e is JsonException or OverflowException or InvalidCastException)
        {
            return null;
        }
    }

    public RemoteModel Handle(Turn turn, IRemoteData request)
    {
        var reply = (RemoteModel?)HandlerRegistry.Invoke(method, turn, request) ?? new();
        reply.Error ??= ServerError.OK;
        return reply;
    }

    public RemoteModel CreateErrorReply(string error)
    {
        var reply = (RemoteModel)Activator.CreateInstance(_errorReplyType)!; // null only for Nullable types
        reply.Error = error;
        return reply;
    }
}
