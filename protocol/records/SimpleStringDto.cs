namespace Korvo.Remote;

/// <summary>A request that carries one text, or nothing.</summary>
public class SimpleStringDto : RemoteRequest
{
    public string Data;
}

/// <summary>A request that carries one number.</summary>
public sealed class SimpleIntDto : RemoteRequest
{
    public int data;
}

/// <summary>A request that contains the language for the texts in the reply.</summary>
public sealed class LocalizedModel : RemoteRequest
{
    public string Lang;
}

/// <summary>A reply that carries one text.</summary>
public sealed class SimpleStringModel : RemoteModel
{
    public string Data;
}
