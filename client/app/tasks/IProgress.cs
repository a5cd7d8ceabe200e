namespace Korvo.Tasks;

/// <summary>An operation whose progress can be displayed.</summary>
public interface IProgress
{
    /// <summary>Distinguishes several operations of the same type.</summary>
    string Subtype { get; }

    /// <summary>From 0 to 1.</summary>
    float Progress { get; }
}
