/*
 * Lets data paths read CitizensStorage under the name DataSource determines.
 */
namespace Korvo.UI;

using Citizens;

public sealed class CitizensStorageSource(CitizensStorage citizensStorage)
    : DataSource<CitizensStorage>(citizensStorage);
