namespace Korvo.Remote;

/// <summary>
/// What every request has: the number that its reply repeats, and a type, which is always "data" when sent.
/// </summary>
public interface IRemoteData
{
    long ID { get; set; }
    string DataType { get; set; }
}
