namespace Korvo.Tasks;

/// <summary>Something whose progress a loading indicator can show.</summary>
public interface IProgress
{
    /// <summary>Tells sources of one type apart.</summary>
    string Subtype { get; }

    /// <summary>From 0 to 1.</summary>
    float Progress { get; }
}
