namespace Korvo.UI;

using Citizens;

/// <summary>"CitizensStorage"</summary>
public sealed class CitizensStorageSource(CitizensStorage citizensStorage)
    : DataSource<CitizensStorage>(citizensStorage);
