namespace Korvo.UI;

/// <summary>
/// Finds the classes that content names: those of the client, of the protocol, and plain ones such as "System.Int32".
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
