namespace CSCommon.Building.Category;

public class BuildingSpringWater : BuildingBase;
