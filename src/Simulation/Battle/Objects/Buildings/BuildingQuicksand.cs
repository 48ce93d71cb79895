namespace CSCommon.Building.Category;

public class BuildingQuicksand : BuildingBase;
