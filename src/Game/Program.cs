Log.Info("Ombrel");
