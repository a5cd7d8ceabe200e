namespace Korvo.UI;

/// <summary>
/// Finds the classes that content refers to by their full name: classes of the client and the protocol, and .NET
/// classes such as "System.Int32".
/// </summary>
static class ModelTypes
{
    public static Type Find(string fullName) =>
        string.IsNullOrEmpty(fullName)
            ? null
            : typeof(ModelTypes).Assembly.GetType(fullName)
                ?? typeof(Protocol.Json).Assembly.GetType(fullName)
                ?? Type.GetType(fullName);
}
