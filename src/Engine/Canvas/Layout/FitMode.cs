/*
 * Lists three choices for fitting; Free is the default value.
 */
namespace Ombrel.Engine;

public enum FitMode { Free, Min, Preferred }
