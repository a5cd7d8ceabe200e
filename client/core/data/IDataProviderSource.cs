namespace Korvo.Core.DataProvider;

/// <summary>Publishes one model to data paths under a name.</summary>
public interface IDataProviderSource
{
    string SourceName { get; }

    /// <summary>Where paths start; asked for at every look-up.</summary>
    object Object { get; }
}
