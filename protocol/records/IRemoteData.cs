namespace Korvo.Remote;

/// <summary>What all requests contain: an id, which the reply repeats, and a type, which is always "data".</summary>
public interface IRemoteData
{
    long ID { get; set; }
    string DataType { get; set; }
}
