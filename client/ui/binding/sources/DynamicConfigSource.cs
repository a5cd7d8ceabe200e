namespace Korvo.UI;

using Korvo.Protocol;

/// <summary>The data root "Dynamic": the configuration from the server.</summary>
public sealed class DynamicConfigSource(DynamicConfig config) : DataSource<DynamicConfig>(config);
